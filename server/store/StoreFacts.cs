namespace Vantor.Server;

/// <summary>Somebody bought in the store, for whatever currency.</summary>
public sealed record ProductBought(ProductData Product) : Fact;
