namespace Vantor;

/// <summary>The scroll position of each inventory drawer. The key is the drawer's path in its scene. It is restored when the player returns.</summary>
public sealed class InventoryScrollPositions : Dictionary<string, Vector2>;
