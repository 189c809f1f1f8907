namespace Vantor.RuntimeData;

/// <summary>One change of the experience level, with its rewards.</summary>
public record LevelUpData(int newLevel, int oldLevel, List<RewardValueData> rewardsData);
