// Finds the shortest way over the free cells of a flat map of tiles, in steps to the four sides.
#pragma once
#include <optional>
#include <set>
#include <vector>

#include "component.h"
#include "vector.h"

// Cells along x and y, some of which hold a tile.
struct TileMap {
  struct Cell {
    int x = 0, y = 0;
    auto operator<=>(const Cell&) const = default;
  };

  Vector3 position;           // of the lower left corner of the cell (0, 0)
  Vector3 cellSize{1, 1, 0};  // m
  Cell origin;                // the least cell of its bounds
  int width = 0, height = 0;  // cells
  std::set<Cell> tiles;
};

class Pathfinding2D : public Component {
 public:
  TileMap obstacleTilemap;

  void InitializeGrid();  // again, when the map has changed

  // The middles of the cells after the first, up to the goal's. None if there is no way. A place outside the map
  // counts as the nearest cell of its border.
  std::optional<std::vector<Vector3>> FindPath(Vector3 startWorld, Vector3 endWorld) const;

  void Awake() override { InitializeGrid(); }

 private:
  struct Node {
    bool walkable = true;
    Vector3 worldPosition;
    int gridX = 0, gridY = 0;
  };

  int IndexOf(int x, int y) const { return x * gridHeight + y; }
  int NodeFromWorldPoint(Vector3 world) const;
  std::vector<int> GetNeighbors(int node) const;
  int GetDistance(int a, int b) const;

  std::vector<Node> grid;
  int gridWidth = 0, gridHeight = 0;
};
