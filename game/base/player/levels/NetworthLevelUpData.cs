namespace Vantor.RuntimeData;

/// <summary>A change of the player's net-worth level.</summary>
/// <param name="forceUseData">True shows <paramref name="newLevel"/> to the player. False shows the highest level whose reward isn't collected yet.</param>
public record NetworthLevelUpData(int newLevel, int oldLevel, bool forceUseData = false);
