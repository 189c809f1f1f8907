namespace Vantor;

/// <summary>
/// How a game-state block is applied: whether differences are reported, whether the data is updated, and whether both wait until <c>TriggerCheckAndUpdate</c>.
/// Mystery boxes wait until the player is in the city.
/// </summary>
public record UpdateSettings(bool checkChanges = true, bool updateValues = true, bool saveForLater = false);
