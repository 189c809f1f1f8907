namespace Vantor.Server;

/// <summary>Something plain that happened to a player: an item was sold, a unit won, a building upgraded.</summary>
public abstract record Fact;
