namespace Vantor.SettingsData;

/// <summary>Base class for the settings of a power-up, which helps the player during an auction.</summary>
public class PowerUpConfig
{
    public bool enabled;
    public int unlockLevel;
    public CostData costData = new();
}

/// <summary>A power-up that is offered for a limited time. After it has appeared, it can't appear again until its cooldown is over.</summary>
public class TimedPowerUpConfig : PowerUpConfig
{
    public float secondsToDisappear;
    public float secondsBetweenUsages;
}

/// <summary>A power-up that gives the player soft currency (coins) during an auction.</summary>
public class PowerUpSCOffer : TimedPowerUpConfig
{
    /// <summary>The numbers of coins that the power-up gives to players of different levels.</summary>
    public CoinRewardByPlayerLevel[] scAmounts = [];

    /// <summary>Returns how many coins a player of this level gets.</summary>
    public int GetAmount(int level)
    {
        var reachedAmounts = scAmounts.Where(amount => amount.level <= level);
        return reachedAmounts.MaxBy(static amount => amount.level)?.amount ?? 0;
    }
}

/// <summary>The number of coins that a power-up gives to players who have reached a certain level.</summary>
public class CoinRewardByPlayerLevel
{
    public int level;
    public int amount;
}

/// <summary>A power-up that removes a rival from the bidding.</summary>
public class PowerUpKick : TimedPowerUpConfig
{
    public float minSecondsToAppear;
    public float maxSecondsToAppear;
}

/// <summary>A power-up that shows the player a range in which the value of the storage unit lies.</summary>
public class PowerUpCalculator : TimedPowerUpConfig
{
    /// <summary>The player sees a range of possible values for a storage unit. This is half the width of the range, as a fraction of the real value.</summary>
    public float estimationVariation;
    public bool updateTags;
    public bool updateInspected;
}

/// <summary>A power-up that removes two wrong prices from the player's choices.</summary>
public class PowerUpMinusTwo : PowerUpConfig;

/// <summary>A power-up that recommends a price to the player. The recommendation may be wrong.</summary>
public class PowerUpExpert : PowerUpConfig
{
    public float correctGuessChance;
}

/// <summary>A power-up that replaces the item whose price the player must guess.</summary>
public class PowerUpSwap : PowerUpConfig
{
    public int maxSwapsBeforeRepeating;
}

/// <summary>A power-up that allows the player to guess a price again after a wrong guess.</summary>
public class PowerUpRetry : PowerUpConfig
{
    public int costIncrementPerUse;

    /// <summary>Returns the price of the next retry. It rises with the number of retries that were already used in the same auction.</summary>
    public CostData GetCost(int usedRetries)
    {
        var cost = costData.Clone();
        cost.price += usedRetries * costIncrementPerUse;
        return cost;
    }
}

public class PowerUpExpellerBoot : PowerUpKick;

/// <summary>A power-up that shows the player a range in which a rival's money lies.</summary>
public class PowerUpWallet : TimedPowerUpConfig
{
    /// <summary>The player sees a range for the amount of a rival's money. This is half the width of the range, as a fraction of the real amount.</summary>
    public float estimationVariation;
    public float minSecondsToAppear;
    public float maxSecondsToAppear;
}

public class PowerUpKickBig5 : PowerUpKick;

public class PowerUpSCOfferBig5 : PowerUpSCOffer;
