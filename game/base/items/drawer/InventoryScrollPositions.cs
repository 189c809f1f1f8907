namespace Vantor;

/// <summary>
/// Stores how far each inventory drawer was scrolled, so that it looks the same when the player returns. The key is the drawer's path in its scene.
/// </summary>
public sealed class InventoryScrollPositions : Dictionary<string, Vector2>;
