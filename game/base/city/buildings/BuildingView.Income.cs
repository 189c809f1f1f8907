namespace Vantor;

/// <summary>Collects the building's income. When the player taps, the amount is added to the wallet at once, before the server confirms it.</summary>
public partial class BuildingView
{
    /// <summary>The income that was added to the wallet before the server's answer; null if no answer is awaited.</summary>
    (CurrencyType Currency, int Amount)? incomeInAdvance;

    /// <summary>Whether the player has collected the income and the server hasn't answered yet. Further taps are ignored meanwhile.</summary>
    public bool doingPreCollect { get; protected set; }

    public void DoCollect()
    {
        Send(new TriggerCollectBuilding(GetPlayerBuildingId() ?? "", this));
        Send(new TriggerAudio(collectSound));
    }

    public virtual void DoPreCollectBuilding()
    {
        uIBuildingView?.ShowUIView(false);
        doingPreCollect = true;
        if (GetCollectData()?.collectType is not { } currency
            || buildingSaveData?.GetCurrentCollectValue() is not { } amount || !AddTemporaryIncome(currency, amount))
            return;

        incomeInAdvance = (currency, amount);
        Send(new TriggerUpdateVirtualTransactionChanges(currency, amount));
    }

    static bool AddTemporaryIncome(CurrencyType currency, int amount)
    {
        switch (currency)
        {
            case CurrencyType.SC:
                GameData.Wallet.AddTemporarySC(amount);
                return true;
            case CurrencyType.HC:
                GameData.Wallet.AddTemporaryHC(amount);
                return true;
            default:
                Log.Error($"Type {currency} not work to temporary collect");
                return false;
        }
    }

    /// <summary>Applies the building's new save data after its income has been collected.</summary>
    /// <param name="applyTemporary">Whether the building has added the income to the wallet before the server's answer. This amount then becomes
    /// permanent.</param>
    public void SetResponseCollectBuilding(BuildingSaveData collectedBuildingSave, bool applyTemporary)
    {
        if (applyTemporary)
        {
            if (incomeInAdvance is var (currency, amount))
                GameData.Wallet.MakeTemporaryAmountPermanent(currency, amount);
            incomeInAdvance = null;
            doingPreCollect = false;
        }

        ApplyServerData(collectedBuildingSave);
        GameData.PlayerCity.UpdateBuilding(collectedBuildingSave);
        uIBuildingView?.ShowUIView(true);
    }

    /// <summary>Applies the building's new save data from a response about the whole city, for example after all income was collected at once.</summary>
    public virtual void ApplyCityIncome(BuildingSaveData record, PlayerCityData city) => SetResponseCollectBuilding(record, applyTemporary: false);

    /// <summary>Takes the income out of the wallet again, because the server has refused to collect it.</summary>
    public virtual void SetResponseFailCollectBuilding()
    {
        if (incomeInAdvance is var (currency, amount) && AddTemporaryIncome(currency, -amount))
            Send(new TriggerUpdateVirtualTransactionChanges(currency, -amount));
        incomeInAdvance = null;
        doingPreCollect = false;
        uIBuildingView?.ShowUIView(true);
    }
}
