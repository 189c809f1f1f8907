namespace Vantor.RuntimeData;

/// <summary>What a player can pay with. Temporary amounts are shown before the server has confirmed them.</summary>
[PlayerRecord("PlayerWalletData")]
public class PlayerWalletData
{
    /// <summary>The most that it holds of anything; what the client shows in advance still fits on top of it.</summary>
    public const int Most = 2_000_000_000;

    [JsonPropertyName("SC")] public int sc;
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public int tempSC;

    /// <summary>What the player has bid and may have to pay: nothing else is bought with it.</summary>
    [JsonIgnore] public int heldSC;

    /// <summary>What the player has bid or spent, and the server still counts as his.</summary>
    [JsonIgnore] public int OwedSC => Math.Max(0, heldSC - tempSC);
    [JsonPropertyName("HC")] public int hc;
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public int tempHC;
    [JsonPropertyName("ENERGY")] public int energy;
    public DateTime? nextWinEnergy;

    /// <summary>The client counts down to the next energy.</summary>
    public bool energyTimerActive;
    [JsonPropertyName("BUS_TICKET")] public int busTicket;
    public DateTime? nextWinTicket;
    [JsonPropertyName("SOCIAL_COIN")] public int socialCoin;
    [JsonPropertyName("POWER_UP_KICK")] public int powerUpKick;
    [JsonPropertyName("POWER_UP_CALCULATOR")] public int powerUpCalculator;
    [JsonPropertyName("POWER_UP_WALLET")] public int powerUpWallet;
    public bool hasDisabledInterstitials;
    public BuildMaterialsData materialsWallet = new();
    public PiggyBankData piggyBank = new();

    public int GetAmountCost(EnumType kind, CurrencyType currency) => kind switch
    {
        EnumType.MATERIAL => GetAmountMaterial(currency),
        EnumType.CURRENCY => GetAmountCurrency(currency),
        _ => 0,
    };

    /// <summary>0 for what the wallet does not hold.</summary>
    public int GetAmountCurrency(CurrencyType currency) => Find(currency) ?? 0;

    int? Find(CurrencyType currency) => currency switch
    {
        CurrencyType.SC => sc,
        CurrencyType.HC => hc,
        CurrencyType.ENERGY => energy,
        CurrencyType.BUS_TICKET => busTicket,
        CurrencyType.SOCIAL_COIN => socialCoin,
        CurrencyType.POWER_UP_KICK => powerUpKick,
        CurrencyType.POWER_UP_CALCULATOR => powerUpCalculator,
        CurrencyType.POWER_UP_WALLET => powerUpWallet,
        _ => null,
    };

    /// <summary>Asked several times a second, so it leaves nothing behind.</summary>
    BuildingMaterialsData? FindMaterial(CurrencyType material)
    {
        foreach (var entry in materialsWallet.materialsData)
            if (entry.currencyType == material)
                return entry;
        return null;
    }

    public int GetAmountMaterial(CurrencyType material) => FindMaterial(material)?.value ?? 0;

    public int GetAllMaterialsAmount() => materialsWallet.materialsData.Sum(static entry => entry.value);

    /// <summary>Below 0 when the storage holds more than its limit.</summary>
    public int GetAmountEmptySpaceMaterials() => materialsWallet.materialsLimitCount - GetAllMaterialsAmount();

    /// <summary>Below 0 when the player has more than enough.</summary>
    public int GetMissingCurrency(CurrencyType currency, int amountNeeded) => amountNeeded - GetAmountCurrency(currency) + (currency == CurrencyType.SC ? heldSC : 0);

    /// <summary>Whether the wallet can pay a price. Real money is never in it; watching an ad always is.</summary>
    public bool CheckCost(CostData cost) => cost switch
    {
        { currencySubType: CurrencyType.FREE } => true,
        { currencyType: EnumType.MATERIAL } => FindMaterial(cost.currencySubType)?.value >= cost.price,
        { currencyType: EnumType.CURRENCY, currencySubType: CurrencyType.SC } => sc - heldSC >= cost.price,
        { currencyType: EnumType.CURRENCY } => cost.currencySubType == CurrencyType.AD_WATCH || Find(cost.currencySubType) >= cost.price,
        _ => false,
    };

    public bool CheckCost(CostDataWithString cost) => CheckCost(new CostData(cost));

    public bool CheckCosts(IReadOnlyList<CostData>? costs)
    {
        for (var index = 0; index < costs?.Count; index++)
            if (!CheckCost(costs[index]))
                return false;
        return true;
    }

    /// <summary>The first price that the wallet can't pay, as a copy.</summary>
    public bool TryGetInvalidCost(IReadOnlyList<CostData>? costs, out CostData? cost)
    {
        cost = costs?.FirstOrDefault(one => !CheckCost(one))?.Clone();
        return cost is not null;
    }

    public static bool CheckHasCost(IReadOnlyList<CostData> costs, CurrencyType currency)
    {
        for (var index = 0; currency != CurrencyType.NONE && index < costs.Count; index++)
            if (costs[index].currencySubType == currency)
                return true;
        return false;
    }

    /// <summary>The price in one currency; without one a price of 0, or none.</summary>
    public static CostData? GetSpecificCost(IReadOnlyList<CostData> costs, CurrencyType currency, bool defaultAsZero = false) =>
        costs.FirstOrDefault(cost => cost.currencySubType == currency)
        ?? (defaultAsZero ? new CostData { currencyType = EnumType.CURRENCY, currencySubType = currency } : null);

    public int GetAmountMissingCosts(IReadOnlyList<CostData> costs) => costs.Count(cost => !CheckCost(cost));

    public int GetAmountMissingSc(IReadOnlyList<CostData> costs) => Missing(costs, CurrencyType.SC);

    public int GetAmountMissingHc(IReadOnlyList<CostData> costs) => Missing(costs, CurrencyType.HC);

    int Missing(IReadOnlyList<CostData> costs, CurrencyType currency) =>
        GetSpecificCost(costs, currency) is { } cost && !CheckCost(cost) ? GetMissingCurrency(currency, cost.price) : 0;

    /// <summary>1 for a material that the wallet does not know.</summary>
    public int GetAmountMissingMaterial(CostData cost)
    {
        if (cost.currencyType != EnumType.MATERIAL || cost.currencySubType == CurrencyType.FREE)
            return 0;
        return FindMaterial(cost.currencySubType) is { } owned ? Math.Max(0, cost.price - owned.value) : 1;
    }

    public int GetAmountMissingMaterials(IReadOnlyList<CostData> costs) =>
        costs.Where(cost => cost.currencyType == EnumType.MATERIAL && !CheckCost(cost)).Sum(GetAmountMissingMaterial);

    /// <summary>Hard currency for the materials that are missing.</summary>
    public int GetMissingMaterialsPrice(EconomyConfigData economy, IReadOnlyList<CostData> costs) => economy.GetMaterialsValue(GetAmountMissingMaterials(costs));

    /// <summary>Hard currency for the soft currency that is missing.</summary>
    public int GetMissingScPrice(EconomyConfigData economy, IReadOnlyList<CostData> costs, int level) => economy.GetScValue(GetAmountMissingSc(costs), level);

    /// <summary>Hard currency for everything that is missing and can be replaced.</summary>
    /// <param name="level">The player's: the further he is, the more coins a gem stands for.</param>
    public int GetMissingPrice(EconomyConfigData economy, IReadOnlyList<CostData> costs, int level) => GetMissingMaterialsPrice(economy, costs) + GetMissingScPrice(economy, costs, level);

    /// <summary>Whether a requirement about a currency is met.</summary>
    public bool CheckRequeriment(RequirementData requirement, IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null)
    {
        if (requirement.requirementType != EnumType.CURRENCY)
            return false;
        if (ignoreSubTypes?.Contains(requirement.requirementSubType) == true)
            return true;
        return requirement.requirementSubType switch
        {
            RequirementsType.ENERGY => energy >= requirement.GetIntValue(),
            RequirementsType.HC => hc >= requirement.GetIntValue(),
            RequirementsType.SC => sc >= requirement.GetIntValue(),
            _ => false,
        };
    }

    /// <summary>When energy will be full; now, if it is.</summary>
    public DateTime GetDateEnergyFull(int maxEnergy, int secondsToWinEnergy, DateTime now) =>
        energy >= maxEnergy ? now : (nextWinEnergy ?? now.AddSeconds(secondsToWinEnergy)).AddSeconds((double)(maxEnergy - energy - 1) * secondsToWinEnergy);

    public void ResetNextWinEnergyDate(int secondsToWinEnergy, DateTime now)
    {
        energyTimerActive = true;
        nextWinEnergy = (nextWinEnergy ?? now).AddSeconds(secondsToWinEnergy);
    }

    public void SetEnergyTimerInactive() => energyTimerActive = false;

    public void RemoveAllMaterials() => materialsWallet.materialsData.ForEach(static entry => entry.value = 0);

    public void ResetTemporarySC() => (sc, tempSC) = (sc - tempSC, 0);

    public void ResetTemporaryHC() => (hc, tempHC) = (hc - tempHC, 0);

    /// <summary>What a newer wallet of the server changes, gains above 0 and losses below.</summary>
    public List<RewardValueData> FindChanges(PlayerWalletData newWallet)
    {
        var changes = new List<RewardValueData>();
        Compare(CurrencyType.ENERGY, newWallet.energy, energy);
        Compare(CurrencyType.SC, newWallet.sc + tempSC, sc);
        Compare(CurrencyType.HC, newWallet.hc + tempHC, hc);
        Compare(CurrencyType.SOCIAL_COIN, newWallet.socialCoin, socialCoin);
        Compare(CurrencyType.POWER_UP_KICK, newWallet.powerUpKick, powerUpKick);
        Compare(CurrencyType.POWER_UP_CALCULATOR, newWallet.powerUpCalculator, powerUpCalculator);
        Compare(CurrencyType.POWER_UP_WALLET, newWallet.powerUpWallet, powerUpWallet);
        foreach (var material in newWallet.materialsWallet.materialsData)
            Compare(material.currencyType, material.value, GetAmountMaterial(material.currencyType), EnumType.MATERIAL);
        return changes;

        void Compare(CurrencyType currency, int newValue, int value, EnumType kind = EnumType.CURRENCY)
        {
            if (newValue != value)
                changes.Add(new RewardValueData { rewardType = kind, rewardSubType = currency, value = newValue - value });
        }
    }

    /// <summary>Takes the server's amounts; what is still pending on the client is shown on top of them.</summary>
    public void CopyValues(PlayerWalletData newWallet)
    {
        sc = tempSC + newWallet.sc - newWallet.tempSC;
        hc = tempHC + newWallet.hc - newWallet.tempHC;
        (energy, busTicket, socialCoin) = (newWallet.energy, newWallet.busTicket, newWallet.socialCoin);
        (powerUpKick, powerUpCalculator, powerUpWallet) = (newWallet.powerUpKick, newWallet.powerUpCalculator, newWallet.powerUpWallet);
        (nextWinEnergy, nextWinTicket, hasDisabledInterstitials) = (newWallet.nextWinEnergy, newWallet.nextWinTicket, newWallet.hasDisabledInterstitials);
        (materialsWallet, piggyBank) = (newWallet.materialsWallet, newWallet.piggyBank);
    }
}
