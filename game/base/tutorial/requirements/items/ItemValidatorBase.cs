namespace Vantor.Tutorial.Requirements;

/// <summary>Says which of the player's finds count for a test.</summary>
public abstract class ItemValidatorBase
{
    public abstract bool ItemIsValid(RuntimeItemData item);
}

public static class ItemValidators
{
    /// <summary>Whether all of them accept it.</summary>
    public static bool Accept(this List<ItemValidatorBase> validators, RuntimeItemData item)
    {
        foreach (var validator in validators)
            if (!validator.ItemIsValid(item))
                return false;
        return true;
    }

    /// <summary>How many finds all of them accept.</summary>
    public static int Count(this List<ItemValidatorBase> validators, List<RuntimeItemData> items)
    {
        var count = 0;
        foreach (var item in items)
            if (validators.Accept(item))
                count++;
        return count;
    }
}
