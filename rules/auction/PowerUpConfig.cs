namespace Vantor.SettingsData;

/// <summary>What helps a player in an auction, from which level and at which price.</summary>
public class PowerUpConfig
{
    public bool enabled;
    public int unlockLevel;
    public CostData costData = new();
}

/// <summary>One that shows for a while, and rests after it was used.</summary>
public class TimedPowerUpConfig : PowerUpConfig
{
    public float secondsToDisappear;
    public float secondsBetweenUsages;
}

/// <summary>Gives soft currency.</summary>
public class PowerUpSCOffer : TimedPowerUpConfig
{
    /// <summary>By the player's level.</summary>
    public AmountByLevel[] scAmounts = [];

    public int GetAmount(int level) => scAmounts.Where(amount => amount.level <= level).MaxBy(static amount => amount.level)?.amount ?? 0;
}

/// <summary>An amount that holds from a level on.</summary>
public class AmountByLevel
{
    public int level;
    public int amount;
}

/// <summary>Throws a bidder out.</summary>
public class PowerUpKick : TimedPowerUpConfig
{
    public float minSecondsToAppear;
    public float maxSecondsToAppear;
}

/// <summary>Shows the range in which a unit's value lies.</summary>
public class PowerUpCalculator : TimedPowerUpConfig
{
    /// <summary>How wide the range is.</summary>
    public float estimationVariation;
    public bool updateTags;
    public bool updateInspected;
}

/// <summary>Takes two wrong prices away.</summary>
public class PowerUpMinusTwo : PowerUpConfig;

/// <summary>Gives a tip that may be wrong.</summary>
public class PowerUpExpert : PowerUpConfig
{
    public float correctGuessChance;
}

/// <summary>Changes the item to guess.</summary>
public class PowerUpSwap : PowerUpConfig
{
    public int maxSwapsBeforeRepeating;
}

/// <summary>Allows another guess.</summary>
public class PowerUpRetry : PowerUpConfig
{
    public int costIncrementPerUse;

    /// <summary>What the next one costs after a number of them in the same auction.</summary>
    public CostData GetCost(int retries)
    {
        var cost = costData.Clone();
        cost.price += retries * costIncrementPerUse;
        return cost;
    }
}

public class PowerUpExpellerBoot : PowerUpKick;

/// <summary>Shows the range in which a bidder's money lies.</summary>
public class PowerUpWallet : TimedPowerUpConfig
{
    /// <summary>How wide the range is.</summary>
    public float estimationVariation;
    public float minSecondsToAppear;
    public float maxSecondsToAppear;
}

public class PowerUpKickBig5 : PowerUpKick;

public class PowerUpSCOfferBig5 : PowerUpSCOffer;
