namespace Vantor;

/// <summary>Where the player left each row of finds; what lists the same stands there again.</summary>
public sealed class RowPlaces : Dictionary<SorterItemsSettings, Vector2>;
