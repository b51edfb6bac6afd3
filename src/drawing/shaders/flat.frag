in vec4 colourOf;
out vec4 colour;

void main() { colour = colourOf; }
