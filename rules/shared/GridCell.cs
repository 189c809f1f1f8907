namespace Vantor;

/// <summary>A cell of the city's grid, or the size of an area in cells.</summary>
public record struct GridCell(int x, int y);
