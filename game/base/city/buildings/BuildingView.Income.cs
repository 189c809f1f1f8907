namespace Vantor;

/// <summary>Collects income. The amount is added to the wallet when the player taps, before the server confirms it.</summary>
public partial class BuildingView
{
    /// <summary>The income that was added before the server's answer; null if there is none.</summary>
    (CurrencyType Currency, int Amount)? incomeInAdvance;

    /// <summary>True from the tap until the server's answer. Further taps are ignored.</summary>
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
            || buildingSaveData?.GetCurrentCollectValue() is not { } amount || !AddTemporary(currency, amount))
            return;
        incomeInAdvance = (currency, amount);
        Send(new TriggerUpdateVirtualTransactionChanges(currency, amount));
    }

    static bool AddTemporary(CurrencyType currency, int amount)
    {
        switch (currency)
        {
            case CurrencyType.SC:
                Player.playerWallet.AddTemporarySC(amount);
                return true;
            case CurrencyType.HC:
                Player.playerWallet.AddTemporaryHC(amount);
                return true;
            default:
                Log.Error($"Type {currency} not work to temporary collect");
                return false;
        }
    }

    /// <summary>Applies the save data after the income was collected.</summary>
    /// <param name="applyTemporary">Whether the income was added in advance. False if the income of the whole city was collected.</param>
    public void SetResponseCollectBuilding(BuildingSaveData collectedBuildingSave, bool applyTemporary)
    {
        if (applyTemporary)
        {
            if (incomeInAdvance is var (currency, amount))
                Player.playerWallet.ConfirmTemporary(currency, amount);
            (incomeInAdvance, doingPreCollect) = (null, false);
        }
        ApplyServerData(collectedBuildingSave);
        Player.currentCity.UpdateBuilding(collectedBuildingSave);
        uIBuildingView?.ShowUIView(true);
    }

    /// <summary>Applies the save data after the income of the whole city was collected.</summary>
    public virtual void ApplyCityCollection(BuildingSaveData record, PlayerCityData city) => SetResponseCollectBuilding(record, applyTemporary: false);

    /// <summary>Removes the income that was added in advance.</summary>
    public virtual void SetResponseFailCollectBuilding()
    {
        if (incomeInAdvance is var (currency, amount) && AddTemporary(currency, -amount))
            Send(new TriggerUpdateVirtualTransactionChanges(currency, -amount));
        (incomeInAdvance, doingPreCollect) = (null, false);
        uIBuildingView?.ShowUIView(true);
    }
}
