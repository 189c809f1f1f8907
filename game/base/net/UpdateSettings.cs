namespace Vantor;

/// <summary>How one block is applied: compared, copied, or held back until <c>TriggerCheckAndUpdate</c>. Boxes are held back until the player is at home.</summary>
public record UpdateSettings(bool checkChanges = true, bool updateValues = true, bool saveForLater = false);
