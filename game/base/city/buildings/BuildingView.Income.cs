namespace Vantor;

/// <summary>Income is the player's as soon as he taps; the server confirms it afterwards.</summary>
public partial class BuildingView
{
    /// <summary>What was added before the server answered.</summary>
    (CurrencyType Currency, int Amount)? advance;

    /// <summary>From the tap to the answer; further taps do nothing.</summary>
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
        if (GetCollectData()?.collectType is not { } currency || buildingSaveData?.GetCurrentCollectValue() is not { } amount || !AddTemporary(currency, amount))
            return;
        advance = (currency, amount);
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

    /// <summary>Takes over the record after a collection.</summary>
    /// <param name="applyTemporary">False for a collection of the whole city, which adds nothing in advance.</param>
    public void SetResponseCollectBuilding(BuildingSaveData collectedBuildingSave, bool applyTemporary)
    {
        if (applyTemporary)
        {
            if (advance is var (currency, amount))
                Player.playerWallet.ConfirmTemporary(currency, amount);
            (advance, doingPreCollect) = (null, false);
        }
        BindAnswer(collectedBuildingSave);
        Player.currentCity.UpdateBuilding(collectedBuildingSave);
        uIBuildingView?.ShowUIView(true);
    }

    /// <summary>The same out of the whole city, which adds nothing in advance.</summary>
    public virtual void TakeCollected(BuildingSaveData record, PlayerCityData city) => SetResponseCollectBuilding(record, applyTemporary: false);

    /// <summary>Takes back what was added in advance.</summary>
    public virtual void SetResponseFailCollectBuilding()
    {
        if (advance is var (currency, amount) && AddTemporary(currency, -amount))
            Send(new TriggerUpdateVirtualTransactionChanges(currency, -amount));
        (advance, doingPreCollect) = (null, false);
        uIBuildingView?.ShowUIView(true);
    }
}
