namespace Vantor.UI;

/// <summary>Shows how full the storage is: with items, or with materials if the currency is RANDOM_MATERIAL.</summary>
public class UIStorageTopHudEntry : UIBaseTopHudEntry
{
    public AddressableScriptableReference<RuntimePlayerInventoryScriptable> playerInventoryScriptable = new();
    public AddressableScriptableReference<RuntimePlayerCityScriptable> playerCityScriptable = new();
    public AddressableScriptableReference<RuntimeUpgradingBuildingScriptable> runtimeUpgradingBuilding = new();

    /// <summary>The types of rewards after which this display is updated.</summary>
    public List<CurrencyType> depositRewardTypes = [];

    /// <summary>How many collected items are still flying to this display. It doesn't change its amount before the last one has arrived.</summary>
    int flyingItemCount;

    public bool IsWaitingForItems => flyingItemCount > 0;

    BuildingSaveData? StorageBuilding => playerCityScriptable.Value.Data.GetBuildingSaveData(BuildingType.DEPOSIT);

    protected override bool ShowsStorage => true;

    bool ShowsMaterials => thisType == CurrencyType.RANDOM_MATERIAL;

    protected override bool CheckTriggerConditions(RewardValueData reward) => rewardFeedback is not null && depositRewardTypes.Contains(reward.rewardSubType);

    protected override bool CheckUpdateConditions() => !IsWaitingForItems && base.CheckUpdateConditions();

    /// <summary>Keeps the displayed amount until <see cref="EndWaitingForItem"/> is called. Call this before the player receives the item.</summary>
    public void WaitForItem() => flyingItemCount++;

    /// <summary>Shows the new amount, unless another item is still flying to this display.</summary>
    public void EndWaitingForItem()
    {
        flyingItemCount--;
        ShowCurrentAmount(doFeedback: true);
    }

    protected override long GetAmountTypeReward() => ShowsMaterials ? Wallet.GetAllMaterialsAmount() : playerInventoryScriptable.Value.Data.itemsData.Count;

    protected override long GetMaxAmountTypeReward() =>
        ShowsMaterials ? Wallet.materialsWallet.materialsLimitCount : playerInventoryScriptable.Value.Data.itemsLimitCount;

    protected override void UpdateUpdatable(long amount, long maxAmount, bool doFeedback)
    {
        base.UpdateUpdatable(amount, maxAmount, doFeedback);

        var upgradeButton = Object.GetInBranch<Button>(withInactive: true);
        var canBeEnlarged = StorageBuilding?.HasNextUpgrade() == true;
        upgradeButton?.Object.SetActive(canBeEnlarged);
    }

    /// <summary>Opens the upgrade of the building that stores items. Does nothing if it has reached its last level.</summary>
    public void OpenStorageUpgrade()
    {
        var building = StorageBuilding;
        if (building is null || !building.HasNextUpgrade())
            return;

        // the page with the won items must be opened again after the upgrade. All other pages stay open
        var isOnHaulPage = GameData.Pages.currentPage == AuctionPageNames.Haul;
        var pageToReopen = isOnHaulPage ? AuctionPageNames.Haul : null;
        runtimeUpgradingBuilding.Value.Data.SetSelectedSaveBuilding(building, previousPageUpgrade: pageToReopen, upgradeWithoutFeedback: true);
        Send(new TriggerOpenPopup(CityPages.UpgradePopup));
    }
}
