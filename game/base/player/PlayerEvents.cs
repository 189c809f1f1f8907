namespace Vantor.Events;

/// <summary>The wallet as it is, and the server's new one before it is copied.</summary>
public record WillUpdateWallet(PlayerWalletData oldWallet, PlayerWalletData newWallet) : GameEvent;

public record OnWalletUpdated : GameEvent;

/// <summary>The status as it is, and the server's new one before it is copied.</summary>
public record WillUpdateStatus(PlayerStatusData oldStatus, PlayerStatusData newStatus) : GameEvent;

public record OnStatusUpdated : GameEvent;

public record OnPlayerInfoIsChange(PlayerInfoData playerInfo) : GameEvent;

public record OnPlayerInventoryItemAdded(RuntimeItemData item) : GameEvent;

public record OnPlayerInventoryItemRemoved(RuntimeItemData item) : GameEvent;

public record OnNewItemsInInventory(List<RuntimeItemData> newItems) : GameEvent;

public record TriggerUpdateMaterials : GameEvent;

public record TriggerPiggyBankFeedback : GameEvent;

public record TriggerDebitEvent(CostData[] costsData) : GameEvent
{
    public TriggerDebitEvent(CostData costData) : this([costData]) { }
}

/// <summary>Opens an item's information.</summary>
public record TriggerItemInfoRequest(RuntimeItemData runtimeItemData, Action? onCloseCallback = null) : GameEvent;

/// <summary>These amounts changed: what shows them follows.</summary>
public record TriggerGameUpdateUpdatableValueEvent(RewardValueData[] rewardsValueData, bool doFeedback = true) : GameEvent
{
    public TriggerGameUpdateUpdatableValueEvent(RewardValueData rewardValueData, bool doFeedback = true)
        : this([rewardValueData], doFeedback) { }
}

public record TriggerUpdateAllUpdatableValueEvent : GameEvent;

public record TriggerUpdateTypeRewardUpdatable(RewardValueData rewardValueData) : GameEvent;

public record OnManagerBuffUpdated(BaseManagerSaveData baseManagerSaveData) : GameEvent;
