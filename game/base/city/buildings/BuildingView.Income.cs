namespace Vantor;

/// <summary>Collects the building's income. When the player taps, the amount is added to the wallet at once, before the server confirms it.</summary>
public partial class BuildingView
{
    /// <summary>The income that was added to the wallet before the server's answer; null if no answer is awaited.</summary>
    (CurrencyType Currency, int Amount)? incomeInAdvance;

    /// <summary>Whether the player has collected the income and the server hasn't answered yet. Further taps are ignored meanwhile.</summary>
    public bool doingPreCollect { get; protected set; }

    /// <summary>Asks the city to collect the building's income from the server, and plays the sound for it.</summary>
    public void DoCollect()
    {
        Send(new TriggerCollectBuilding(GetPlayerBuildingId() ?? "", this));
        Send(new TriggerAudio(collectSound));
    }

    /// <summary>Adds the income to the wallet in advance. Called just before the request that collects it is sent.</summary>
    public virtual void DoPreCollectBuilding()
    {
        HideSign();
        doingPreCollect = true;

        var currency = GetCollectData()?.collectType;
        var amount = buildingSaveData?.GetCurrentCollectValue();
        if (currency is null || amount is null)
            return;

        var canEarnCurrency = ChangeBalanceInAdvance(currency.Value, amount.Value);
        if (!canEarnCurrency)
            return;

        // the server's answer either confirms this amount or takes it back
        incomeInAdvance = (currency.Value, amount.Value);
        ReportToAnalytics(currency.Value, amount.Value);
    }

    static void ReportToAnalytics(CurrencyType currency, int balanceChange) =>
        Send(new TriggerUpdateVirtualTransactionChanges(currency, balanceChange));

    /// <summary>Changes the player's balance before the server's answer arrives. Returns false if buildings can't earn this currency.</summary>
    static bool ChangeBalanceInAdvance(CurrencyType currency, int change)
    {
        switch (currency)
        {
            case CurrencyType.SC:
                GameData.Wallet.AddTemporarySC(change);
                return true;
            case CurrencyType.HC:
                GameData.Wallet.AddTemporaryHC(change);
                return true;
            default:
                Log.Error($"Type {currency} not work to temporary collect");
                return false;
        }
    }

    /// <summary>Applies the building's new save data after its income has been collected.</summary>
    /// <param name="applyTemporary">Whether the income was added to the wallet before the server's answer.</param>
    public void SetResponseCollectBuilding(BuildingSaveData collectedBuildingSave, bool applyTemporary)
    {
        if (applyTemporary)
            KeepIncomeInAdvance();
        UpdateBuildingAndCityData(collectedBuildingSave);
        UpdateSign();
    }

    /// <summary>Makes the income in the wallet permanent, because the server has confirmed it.</summary>
    void KeepIncomeInAdvance()
    {
        if (incomeInAdvance is { } income)
            GameData.Wallet.MakeTemporaryAmountPermanent(income.Currency, income.Amount);
        AllowNextCollection();
    }

    /// <summary>Lets the player collect income again. Called when the server has answered.</summary>
    void AllowNextCollection()
    {
        incomeInAdvance = null;
        doingPreCollect = false;
    }

    /// <summary>Applies the building's new save data from a response about the whole city, for example after all income was collected at once.</summary>
    public virtual void ApplyCityIncome(BuildingSaveData record, PlayerCityData city) => SetResponseCollectBuilding(record, applyTemporary: false);

    /// <summary>Takes the income out of the wallet again, because the server has refused to collect it.</summary>
    public virtual void SetResponseFailCollectBuilding()
    {
        if (incomeInAdvance is { } income)
        {
            var balanceChange = -income.Amount;
            ChangeBalanceInAdvance(income.Currency, balanceChange);
            ReportToAnalytics(income.Currency, balanceChange);
        }

        AllowNextCollection();
        UpdateSign();
    }
}
