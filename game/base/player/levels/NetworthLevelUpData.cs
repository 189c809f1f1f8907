namespace Vantor.RuntimeData;

/// <summary>One change of the net-worth level.</summary>
/// <param name="forceUseData">Shows the new level, and not the highest one still to be collected.</param>
public record NetworthLevelUpData(int newLevel, int oldLevel, bool forceUseData = false);
