namespace Vantor.Tutorial.Requirements;

/// <summary>Decides which of the player's items count for a requirement.</summary>
public abstract class ItemValidatorBase
{
    public abstract bool ItemIsValid(RuntimeItemData item);
}

public static class ItemValidatorExtensions
{
    /// <summary>Returns whether all validators accept the item.</summary>
    public static bool Accept(this List<ItemValidatorBase> validators, RuntimeItemData item)
    {
        foreach (var validator in validators)
            if (!validator.ItemIsValid(item))
                return false;
        return true;
    }

    /// <summary>Returns how many items all validators accept.</summary>
    public static int Count(this List<ItemValidatorBase> validators, List<RuntimeItemData> items)
    {
        var count = 0;
        foreach (var item in items)
            if (validators.Accept(item))
                count++;
        return count;
    }
}
