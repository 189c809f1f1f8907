namespace Vantor;

/// <summary>Someone who bids: the player or a computer bidder.</summary>
public class Bidder : Component;
