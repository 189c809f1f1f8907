namespace Vantor;

/// <summary>How a server response updates one part of the player's game state.</summary>
/// <param name="checkChanges">True sends events about the changes.</param>
/// <param name="updateValues">True updates the player's data.</param>
/// <param name="saveForLater">True delays the events and the update until <c>TriggerCheckAndUpdate</c> is sent. For mystery boxes, true keeps them closed until
/// the player is in the city.</param>
public record UpdateSettings(bool checkChanges = true, bool updateValues = true, bool saveForLater = false);
