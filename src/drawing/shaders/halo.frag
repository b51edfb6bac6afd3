// The image `Glow`, worked out instead of read: lights and mist cover much of a picture, and reading is dear.
in vec2 fromMiddle;
in vec4 colourOf;
out vec4 colour;

void main() {
  float near = max(1.0 - length(fromMiddle), 0.0);
  colour = colourOf * min(near * near * (near * 0.9 + 0.22), 1.0);
}
