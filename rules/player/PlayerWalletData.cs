namespace Vantor.RuntimeData;

/// <summary>A player's currencies, power-ups and materials.
/// Fields that begin with "temp" are amounts that the server hasn't confirmed yet. They are included in the other fields.</summary>
[PlayerRecord("PlayerWalletData")]
public class PlayerWalletData
{
    /// <summary>The highest possible amount of a currency. It is low enough that unconfirmed amounts can be added without an overflow.</summary>
    public const int MaxAmount = 2_000_000_000;

    [JsonPropertyName("SC")] public int sc;

    /// <summary>The soft currency, which the player earns by playing.</summary>
    [JsonIgnore]
    public int Coins { get => sc; set => sc = value; }

    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public int tempSC;

    /// <summary>Coins that the player has bid in an auction, and therefore can't use for anything else.</summary>
    [JsonIgnore]
    public int reservedSC;

    /// <summary>Coins that the player has bid or spent in an auction, but that the server hasn't subtracted from its own data yet.</summary>
    [JsonIgnore]
    public int OwedSC => Math.Max(0, reservedSC - tempSC);
    [JsonPropertyName("HC")] public int hc;

    /// <summary>The hard currency, which the player buys or gets as a reward.</summary>
    [JsonIgnore]
    public int Gems { get => hc; set => hc = value; }

    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] public int tempHC;
    [JsonPropertyName("ENERGY")] public int energy;
    public DateTime? nextWinEnergy;

    /// <summary>True while the client counts down until the player gets the next energy.</summary>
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

    public int GetAmountCost(EnumType type, CurrencyType currency) => type switch
    {
        EnumType.MATERIAL => GetAmountMaterial(currency),
        EnumType.CURRENCY => GetAmountCurrency(currency),
        _ => 0,
    };

    /// <summary>Returns how much of a currency the player owns. It is 0 for currencies that aren't stored in the wallet.</summary>
    public int GetAmountCurrency(CurrencyType currency) => FindAmount(currency) ?? 0;

    int? FindAmount(CurrencyType currency) => currency switch
    {
        CurrencyType.SC => Coins,
        CurrencyType.HC => Gems,
        CurrencyType.ENERGY => energy,
        CurrencyType.BUS_TICKET => busTicket,
        CurrencyType.SOCIAL_COIN => socialCoin,
        CurrencyType.POWER_UP_KICK => powerUpKick,
        CurrencyType.POWER_UP_CALCULATOR => powerUpCalculator,
        CurrencyType.POWER_UP_WALLET => powerUpWallet,
        _ => null,
    };

    /// <summary>Returns the entry of a material, or null if the player has never had it.
    /// This is called several times a second, so it doesn't allocate memory.</summary>
    BuildingMaterialsData? FindMaterial(CurrencyType material)
    {
        foreach (var entry in materialsWallet.materialsData)
            if (entry.currencyType == material)
                return entry;
        return null;
    }

    public int GetAmountMaterial(CurrencyType material) => FindMaterial(material)?.value ?? 0;

    public int GetAllMaterialsAmount() => materialsWallet.materialsData.Sum(static entry => entry.value);

    /// <summary>Returns how much more material the player can store. The result is negative if there is too much already.</summary>
    public int GetAmountEmptySpaceMaterials() => materialsWallet.materialsLimitCount - GetAllMaterialsAmount();

    /// <summary>Returns how much of a currency the player lacks to pay an amount. The result is negative if the player has more than enough.</summary>
    public int GetMissingCurrency(CurrencyType currency, int amountNeeded) =>
        amountNeeded - GetAmountCurrency(currency) + (currency == CurrencyType.SC ? reservedSC : 0);

    /// <summary>Checks whether the player can pay a price. The result is always true for watching an ad, and always false for real money.</summary>
    public bool CheckCost(CostData cost) => cost switch
    {
        { currencySubType: CurrencyType.FREE } => true,
        { currencyType: EnumType.MATERIAL } => FindMaterial(cost.currencySubType)?.value >= cost.price,
        { currencyType: EnumType.CURRENCY, currencySubType: CurrencyType.SC } => Coins - reservedSC >= cost.price,
        { currencyType: EnumType.CURRENCY } => cost.currencySubType == CurrencyType.AD_WATCH || FindAmount(cost.currencySubType) >= cost.price,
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

    /// <summary>Returns true if the player can't pay one of the prices, and gives a copy of the first such price.</summary>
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

    /// <summary>Returns the part of a price that is in this currency.
    /// If there is none, returns null or, with <paramref name="defaultAsZero" />, a price of 0.</summary>
    public static CostData? GetSpecificCost(IReadOnlyList<CostData> costs, CurrencyType currency, bool defaultAsZero = false) =>
        costs.FirstOrDefault(cost => cost.currencySubType == currency)
        ?? (defaultAsZero ? new CostData { currencyType = EnumType.CURRENCY, currencySubType = currency } : null);

    public int GetAmountMissingCosts(IReadOnlyList<CostData> costs) => costs.Count(cost => !CheckCost(cost));

    public int GetAmountMissingSc(IReadOnlyList<CostData> costs) => GetMissingAmount(costs, CurrencyType.SC);

    public int GetAmountMissingHc(IReadOnlyList<CostData> costs) => GetMissingAmount(costs, CurrencyType.HC);

    int GetMissingAmount(IReadOnlyList<CostData> costs, CurrencyType currency) =>
        GetSpecificCost(costs, currency) is { } cost && !CheckCost(cost) ? GetMissingCurrency(currency, cost.price) : 0;

    /// <summary>Returns how much of a material the player lacks to pay a price.
    /// If the player has never had this material, the result is always 1, even for a higher price.</summary>
    public int GetAmountMissingMaterial(CostData cost)
    {
        if (cost.currencyType != EnumType.MATERIAL || cost.currencySubType == CurrencyType.FREE)
            return 0;
        return FindMaterial(cost.currencySubType) is { } owned ? Math.Max(0, cost.price - owned.value) : 1;
    }

    public int GetAmountMissingMaterials(IReadOnlyList<CostData> costs) =>
        costs.Where(cost => cost.currencyType == EnumType.MATERIAL && !CheckCost(cost)).Sum(GetAmountMissingMaterial);

    /// <summary>Returns how much hard currency (gems) replaces all materials that the player lacks.</summary>
    public int GetMissingMaterialsPrice(EconomyConfigData economy, IReadOnlyList<CostData> costs) =>
        economy.GetMaterialsValue(GetAmountMissingMaterials(costs));

    /// <summary>Returns how much hard currency (gems) replaces the soft currency (coins) that the player lacks.</summary>
    public int GetMissingScPrice(EconomyConfigData economy, IReadOnlyList<CostData> costs, int playerLevel) =>
        economy.GetScValue(GetAmountMissingSc(costs), playerLevel);

    /// <summary>Returns how much hard currency (gems) replaces all materials and soft currency (coins) that the player lacks.</summary>
    /// <param name="playerLevel">The player's level. At higher levels, one gem replaces more coins.</param>
    public int GetMissingMaterialsAndScPrice(EconomyConfigData economy, IReadOnlyList<CostData> costs, int playerLevel) =>
        GetMissingMaterialsPrice(economy, costs) + GetMissingScPrice(economy, costs, playerLevel);

    /// <summary>Checks whether the player has the amount of a currency that a requirement demands.</summary>
    public bool CheckRequeriment(RequirementData requirement, IReadOnlyCollection<RequirementsType>? ignoreSubTypes = null)
    {
        if (requirement.requirementType != EnumType.CURRENCY)
            return false;
        if (ignoreSubTypes?.Contains(requirement.requirementSubType) == true)
            return true;

        return requirement.requirementSubType switch
        {
            RequirementsType.ENERGY => energy >= requirement.GetIntValue(),
            RequirementsType.HC => Gems >= requirement.GetIntValue(),
            RequirementsType.SC => Coins >= requirement.GetIntValue(),
            _ => false,
        };
    }

    /// <summary>Returns the time at which the player's energy will be full. If it is full already, returns the current time.</summary>
    public DateTime GetDateEnergyFull(int maxEnergy, int secondsToWinEnergy, DateTime now) =>
        energy >= maxEnergy ? now : (nextWinEnergy ?? now.AddSeconds(secondsToWinEnergy)).AddSeconds((double)(maxEnergy - energy - 1) * secondsToWinEnergy);

    public void ResetNextWinEnergyDate(int secondsToWinEnergy, DateTime now)
    {
        energyTimerActive = true;
        nextWinEnergy = (nextWinEnergy ?? now).AddSeconds(secondsToWinEnergy);
    }

    public void SetEnergyTimerInactive() => energyTimerActive = false;

    public void RemoveAllMaterials() => materialsWallet.materialsData.ForEach(static entry => entry.value = 0);

    public void ResetTemporarySC() => (Coins, tempSC) = (Coins - tempSC, 0);

    public void ResetTemporaryHC() => (Gems, tempHC) = (Gems - tempHC, 0);

    /// <summary>Returns the differences between this wallet and a newer one from the server. Losses have negative values.</summary>
    public List<RewardValueData> GetChangesTo(PlayerWalletData newWallet)
    {
        var changes = new List<RewardValueData>();
        Compare(CurrencyType.ENERGY, newWallet.energy, energy);
        Compare(CurrencyType.SC, newWallet.Coins + tempSC, Coins);
        Compare(CurrencyType.HC, newWallet.Gems + tempHC, Gems);
        Compare(CurrencyType.BUS_TICKET, newWallet.busTicket, busTicket);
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

    /// <summary>Copies the amounts from the server's wallet. Amounts that the server hasn't confirmed yet are added to them.</summary>
    public void CopyValues(PlayerWalletData newWallet)
    {
        Coins = tempSC + newWallet.Coins - newWallet.tempSC;
        Gems = tempHC + newWallet.Gems - newWallet.tempHC;
        energy = newWallet.energy;
        busTicket = newWallet.busTicket;
        socialCoin = newWallet.socialCoin;
        powerUpKick = newWallet.powerUpKick;
        powerUpCalculator = newWallet.powerUpCalculator;
        powerUpWallet = newWallet.powerUpWallet;
        nextWinEnergy = newWallet.nextWinEnergy;
        nextWinTicket = newWallet.nextWinTicket;
        hasDisabledInterstitials = newWallet.hasDisabledInterstitials;
        materialsWallet = newWallet.materialsWallet;
        piggyBank = newWallet.piggyBank;
    }
}
