namespace Vantor.SettingsData;

/// <summary>The probabilities that an item is intact, broken or dirty.</summary>
public class ItemStateProbability
{
    public float normal;
    public float broken;
    public float dirty;

    public float GetStateProbability(ItemState state) => state switch
    {
        ItemState.NORMAL => normal,
        ItemState.BROKEN => broken,
        ItemState.DIRTY => dirty,
        _ => throw new ArgumentOutOfRangeException(nameof(state), state, "An item has no such state"),
    };
}
