namespace Vantor.RuntimeData;

/// <summary>A change of the player's experience level, with its rewards.</summary>
public record LevelUpData(int newLevel, int oldLevel, List<RewardValueData> rewardsData);
