namespace Vantor.Tutorial.Requirements;

/// <summary>Base class for conditions that an item must meet to count for a tutorial requirement.</summary>
public abstract class ItemValidatorBase
{
    /// <summary>Returns whether the item meets the condition.</summary>
    public abstract bool ItemIsValid(RuntimeItemData item);
}

public static class ItemValidatorExtensions
{
    /// <summary>Returns whether all validators accept the item.</summary>
    public static bool IsItemValid(this List<ItemValidatorBase> validators, RuntimeItemData item)
    {
        foreach (var validator in validators)
            if (!validator.ItemIsValid(item))
                return false;
        return true;
    }

    /// <summary>Returns the number of items that all validators accept.</summary>
    public static int CountValidItems(this List<ItemValidatorBase> validators, List<RuntimeItemData> items)
    {
        var count = 0;
        foreach (var item in items)
            if (validators.IsItemValid(item))
                count++;
        return count;
    }
}
