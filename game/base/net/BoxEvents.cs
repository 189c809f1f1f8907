namespace Vantor.Events;

/// <summary>Opens the popup that shows rewards or the content of a mystery box.</summary>
public record TriggerRewardBox(
    RewardValueDataWithString[] rewards, Action? onCloseCallback = null, string? mysteryBoxId = null, LocalizedText? reason = null) : GameEvent;

public record OnAllMysteryBoxClose : GameEvent;
