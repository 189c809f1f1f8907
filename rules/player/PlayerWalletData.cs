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

    /// <summary>Returns how much of a currency or material the player owns.</summary>
    public int GetAmountCost(EnumType type, CurrencyType currency) => type switch
    {
        EnumType.MATERIAL => GetAmountMaterial(currency),
        EnumType.CURRENCY => GetAmountCurrency(currency),
        _ => 0,
    };

    /// <summary>Returns how much of a currency the player owns. It is 0 for currencies that aren't stored in the wallet.</summary>
    public int GetAmountCurrency(CurrencyType currency) => FindAmount(currency) ?? 0;

    /// <summary>Returns how much of a currency the player owns, or null if it isn't stored in the wallet.</summary>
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
    public int GetMissingCurrency(CurrencyType currency, int amountNeeded)
    {
        var reservedAmount = currency == CurrencyType.SC ? reservedSC : 0;
        var availableAmount = GetAmountCurrency(currency) - reservedAmount;
        return amountNeeded - availableAmount;
    }

    /// <summary>Checks whether the player can pay a price. The result is always true for watching an ad, and always false for real money.</summary>
    public bool CheckCost(CostData cost) => cost switch
    {
        { currencySubType: CurrencyType.FREE } => true,
        { currencyType: EnumType.MATERIAL } => FindMaterial(cost.currencySubType)?.value >= cost.price,
        { currencyType: EnumType.CURRENCY, currencySubType: CurrencyType.SC } => Coins - reservedSC >= cost.price,
        { currencyType: EnumType.CURRENCY, currencySubType: CurrencyType.AD_WATCH } => true,
        { currencyType: EnumType.CURRENCY } => FindAmount(cost.currencySubType) >= cost.price,
        _ => false,
    };

    public bool CheckCost(CostDataWithString cost) => CheckCost(new CostData(cost));

    /// <summary>Checks for each of these prices whether the player can pay it.</summary>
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
        var unaffordableCost = costs?.FirstOrDefault(candidate => !CheckCost(candidate));
        cost = unaffordableCost?.Clone();
        return cost is not null;
    }

    /// <summary>Returns true if one of the prices is in this currency.</summary>
    public static bool CheckHasCost(IReadOnlyList<CostData> costs, CurrencyType currency)
    {
        if (currency == CurrencyType.NONE)
            return false;

        for (var index = 0; index < costs.Count; index++)
            if (costs[index].currencySubType == currency)
                return true;
        return false;
    }

    /// <summary>Returns the part of a price that is in this currency.
    /// If there is none, returns null or, with <paramref name="defaultAsZero" />, a price of 0.</summary>
    public static CostData? GetSpecificCost(IReadOnlyList<CostData> costs, CurrencyType currency, bool defaultAsZero = false)
    {
        var cost = costs.FirstOrDefault(candidate => candidate.currencySubType == currency);
        if (cost is null && defaultAsZero)
            return new() { currencyType = EnumType.CURRENCY, currencySubType = currency, price = 0 };
        return cost;
    }

    /// <summary>Returns how many of these prices the player can't pay.</summary>
    public int GetAmountMissingCosts(IReadOnlyList<CostData> costs) => costs.Count(cost => !CheckCost(cost));

    /// <summary>Returns how much soft currency (coins) the player lacks.</summary>
    public int GetAmountMissingSc(IReadOnlyList<CostData> costs) => GetMissingAmount(costs, CurrencyType.SC);

    /// <summary>Returns how much hard currency (gems) the player lacks.</summary>
    public int GetAmountMissingHc(IReadOnlyList<CostData> costs) => GetMissingAmount(costs, CurrencyType.HC);

    /// <summary>Returns how much of a currency the player lacks to pay the part of a price in this currency. The result is never negative.</summary>
    int GetMissingAmount(IReadOnlyList<CostData> costs, CurrencyType currency)
    {
        var cost = GetSpecificCost(costs, currency);
        if (cost is null || CheckCost(cost))
            return 0;
        return GetMissingCurrency(currency, cost.price);
    }

    /// <summary>Returns how much of a material the player lacks to pay a price.
    /// If the player has never had this material, the result is always 1, even for a higher price.</summary>
    public int GetAmountMissingMaterial(CostData cost)
    {
        if (cost.currencyType != EnumType.MATERIAL || cost.currencySubType == CurrencyType.FREE)
            return 0;

        var ownedMaterial = FindMaterial(cost.currencySubType);
        return ownedMaterial is null ? 1 : Math.Max(0, cost.price - ownedMaterial.value);
    }

    /// <summary>Returns how much of all materials together the player lacks.</summary>
    public int GetAmountMissingMaterials(IReadOnlyList<CostData> costs)
    {
        var unaffordableMaterials = costs.Where(cost => cost.currencyType == EnumType.MATERIAL && !CheckCost(cost));
        return unaffordableMaterials.Sum(GetAmountMissingMaterial);
    }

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
    public DateTime GetDateEnergyFull(int maxEnergy, int secondsToWinEnergy, DateTime now)
    {
        if (energy >= maxEnergy)
            return now;

        var nextEnergyDate = nextWinEnergy ?? now.AddSeconds(secondsToWinEnergy);
        var missingAfterNextEnergy = maxEnergy - energy - 1;
        return nextEnergyDate.AddSeconds((double)missingAfterNextEnergy * secondsToWinEnergy);
    }

    /// <summary>Starts the countdown to the player's next energy. It begins when the previous countdown has ended or, if there was none, now.</summary>
    public void ResetNextWinEnergyDate(int secondsToWinEnergy, DateTime now)
    {
        energyTimerActive = true;
        nextWinEnergy = (nextWinEnergy ?? now).AddSeconds(secondsToWinEnergy);
    }

    public void SetEnergyTimerInactive() => energyTimerActive = false;

    public void RemoveAllMaterials() => materialsWallet.materialsData.ForEach(static entry => entry.value = 0);

    /// <summary>Undoes the changes of the soft currency (coins) that the server hasn't confirmed.</summary>
    public void ResetTemporarySC()
    {
        Coins -= tempSC;
        tempSC = 0;
    }

    /// <summary>Undoes the changes of the hard currency (gems) that the server hasn't confirmed.</summary>
    public void ResetTemporaryHC()
    {
        Gems -= tempHC;
        tempHC = 0;
    }

    /// <summary>Returns the differences between this wallet and a newer one from the server. Losses have negative values.</summary>
    public List<RewardValueData> GetChangesTo(PlayerWalletData newWallet)
    {
        var changes = new List<RewardValueData>();
        AddIfChanged(CurrencyType.ENERGY, energy, newWallet.energy);
        // the coins and gems of this wallet already contain the unconfirmed changes, but those of the server's wallet don't
        AddIfChanged(CurrencyType.SC, Coins, newWallet.Coins + tempSC);
        AddIfChanged(CurrencyType.HC, Gems, newWallet.Gems + tempHC);
        AddIfChanged(CurrencyType.BUS_TICKET, busTicket, newWallet.busTicket);
        AddIfChanged(CurrencyType.SOCIAL_COIN, socialCoin, newWallet.socialCoin);
        AddIfChanged(CurrencyType.POWER_UP_KICK, powerUpKick, newWallet.powerUpKick);
        AddIfChanged(CurrencyType.POWER_UP_CALCULATOR, powerUpCalculator, newWallet.powerUpCalculator);
        AddIfChanged(CurrencyType.POWER_UP_WALLET, powerUpWallet, newWallet.powerUpWallet);
        foreach (var material in newWallet.materialsWallet.materialsData)
            AddIfChanged(material.currencyType, GetAmountMaterial(material.currencyType), material.value, EnumType.MATERIAL);
        return changes;

        void AddIfChanged(CurrencyType currency, int oldAmount, int newAmount, EnumType kind = EnumType.CURRENCY)
        {
            if (newAmount != oldAmount)
                changes.Add(new RewardValueData { rewardType = kind, rewardSubType = currency, value = newAmount - oldAmount });
        }
    }

    int GetConfirmedCoins() => Coins - tempSC;

    int GetConfirmedGems() => Gems - tempHC;

    /// <summary>Copies the amounts from the server's wallet, but keeps this wallet's changes that the server hasn't confirmed yet.</summary>
    public void CopyValues(PlayerWalletData newWallet)
    {
        var unconfirmedCoins = tempSC;
        var unconfirmedGems = tempHC;
        Coins = newWallet.GetConfirmedCoins() + unconfirmedCoins;
        Gems = newWallet.GetConfirmedGems() + unconfirmedGems;

        energy = newWallet.energy;
        nextWinEnergy = newWallet.nextWinEnergy;
        busTicket = newWallet.busTicket;
        nextWinTicket = newWallet.nextWinTicket;
        socialCoin = newWallet.socialCoin;
        powerUpKick = newWallet.powerUpKick;
        powerUpCalculator = newWallet.powerUpCalculator;
        powerUpWallet = newWallet.powerUpWallet;
        materialsWallet = newWallet.materialsWallet;
        piggyBank = newWallet.piggyBank;
        hasDisabledInterstitials = newWallet.hasDisabledInterstitials;
    }
}
