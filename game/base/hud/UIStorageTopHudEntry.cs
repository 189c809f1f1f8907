namespace Vantor.UI;

/// <summary>How full the storage is: of items or, as RANDOM_MATERIAL, of materials.</summary>
public class UIStorageTopHudEntry : UIBaseTopHudEntry
{
    public AddressableScriptableReference<RuntimePlayerInventoryScriptable> playerInventoryScriptable = new();
    public AddressableScriptableReference<RuntimePlayerCityScriptable> playerCityScriptable = new();
    public AddressableScriptableReference<RuntimeUpgradingBuildingScriptable> runtimeUpgradingBuilding = new();

    /// <summary>The rewards that fill the storage.</summary>
    public List<CurrencyType> depositRewardTypes = [];

    BuildingSaveData? Deposit => playerCityScriptable.Value.Data.GetBuildingSaveData(BuildingType.DEPOSIT);

    bool IsOfMaterials => thisType == CurrencyType.RANDOM_MATERIAL;

    protected override bool CheckTriggerConditions(RewardValueData reward) => rewardFeedback is not null && depositRewardTypes.Contains(reward.rewardSubType);

    protected override long GetAmountTypeReward() => IsOfMaterials ? Wallet.GetAllMaterialsAmount() : playerInventoryScriptable.Value.Data.itemsData.Count;

    protected override long GetMaxAmountTypeReward() =>
        IsOfMaterials ? Wallet.materialsWallet.materialsLimitCount : playerInventoryScriptable.Value.Data.itemsLimitCount;

    protected override void UpdateUpdatable(long amount, long maxAmount, bool doFeedback)
    {
        base.UpdateUpdatable(amount, maxAmount, doFeedback);
        // from the largest storage no way leads to a larger one
        Object.GetInBranch<Button>(withInactive: true)?.Object.SetActive(Deposit?.HasNextStep() == true);
    }

    /// <summary>Leads to the next step of the building that stores items, if there is one.</summary>
    public void OfferInventoryUpgrade()
    {
        if (Deposit is not { } deposit || !deposit.HasNextStep())
            return;
        // the haul's page is opened anew, all others are still there
        var page = Containers.Get<RuntimePagesScriptable>().Data.currentPage == AuctionPages.Haul ? AuctionPages.Haul : "";
        runtimeUpgradingBuilding.Value.Data.SetSelectedSaveBuilding(deposit, null, page, upgradeWithoutFeedback: true);
        Send(new TriggerOpenPopup(CityPages.Upgrade));
    }
}
