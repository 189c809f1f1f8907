namespace Vantor.Events;

/// <summary>Sent before the wallet takes over the new values from the server.</summary>
public record WillUpdateWallet(PlayerWalletData oldWallet, PlayerWalletData newWallet) : GameEvent;

public record OnWalletUpdated : GameEvent;

/// <summary>Sent before the status takes over the new values from the server.</summary>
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

/// <summary>Opens the details of an item.</summary>
public record TriggerItemInfoRequest(RuntimeItemData runtimeItemData, Action? onCloseCallback = null) : GameEvent;

/// <summary>Updates the displays of the player's balances, such as coins. Contains the amounts by which they have changed.</summary>
public record TriggerGameUpdateUpdatableValueEvent(RewardValueData[] rewardsValueData, bool doFeedback = true) : GameEvent
{
    public TriggerGameUpdateUpdatableValueEvent(RewardValueData rewardValueData, bool doFeedback = true)
        : this([rewardValueData], doFeedback) { }
}

/// <summary>Makes all displays of the player's balances show the current amounts.</summary>
/// <param name="isForStorageOnly">True if only the player's items have changed, so that only the displays of the storage must be updated.</param>
public record TriggerUpdateAllUpdatableValueEvent(bool isForStorageOnly = false) : GameEvent;

public record TriggerUpdateTypeRewardUpdatable(RewardValueData rewardValueData) : GameEvent;

public record OnManagerBuffUpdated(BaseManagerSaveData baseManagerSaveData) : GameEvent;
