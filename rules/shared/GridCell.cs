namespace Vantor;

/// <summary>A cell of the city's grid, or a number of cells along both sides.</summary>
public record struct GridCell(int x, int y);
