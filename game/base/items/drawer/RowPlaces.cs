namespace Vantor;

/// <summary>Where the player left each row of finds, by the place of its drawer: there it stands when he comes back.</summary>
public sealed class RowPlaces : Dictionary<string, Vector2>;
