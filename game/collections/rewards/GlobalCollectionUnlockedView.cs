namespace Vantor.UI;

/// <summary>Presents the collections that new items unlocked, one after another.</summary>
public class GlobalCollectionUnlockedView : Component
{
    public GroupTransition groupTransition = null!;
}
