namespace Vantor;

/// <summary>The scroll positions of the item lists, by the path of the drawer. They are restored when the player comes back.</summary>
public sealed class ScrollPositions : Dictionary<string, Vector2>;
