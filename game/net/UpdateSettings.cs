namespace Vantor;

/// <summary>How one block is applied: compared, copied, or held back until <c>TriggerCheckAndUpdate</c>.</summary>
public record UpdateSettings(bool checkChanges = true, bool updateValues = true, bool saveForLater = false);
