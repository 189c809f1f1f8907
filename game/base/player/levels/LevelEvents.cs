namespace Vantor.Events;

public record TriggerLevelUpFeedback(LevelUpData levelUpData) : GameEvent
{
    public TriggerLevelUpFeedback(int newLevel, int oldLevel, List<RewardValueData> rewardsData)
        : this(new LevelUpData(newLevel, oldLevel, rewardsData)) { }
}

public record TriggerNetworthLevelUpFeedback(NetworthLevelUpData levelUpData) : GameEvent
{
    public TriggerNetworthLevelUpFeedback(int newLevel, int oldLevel, bool forceUseData = false)
        : this(new NetworthLevelUpData(newLevel, oldLevel, forceUseData)) { }
}

public record OnLevelUp(int oldLevel, int newLevel) : GameEvent;

/// <summary>Sent when no level-up is waiting to be shown any more.</summary>
public record OnLevelUpReset : GameEvent;

public record OnEndNetworthLevelUp : GameEvent;
