namespace Vantor.Server;

/// <summary>Reported when the player has bought a product in the store, with money or another currency.</summary>
public sealed record ProductBoughtEvent(ProductData Product) : PlayerEvent;
