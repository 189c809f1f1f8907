namespace Vantor.Tutorial;

/// <summary>The tutorial step that sets which items the player can't take off the car again.</summary>
public class HaulControllerState : ImmediatelyEndingTutorialState
{
    public ItemTargetType itemTargetType;

    /// <summary>The ids of the items, if <see cref="itemTargetType"/> is <see cref="ItemTargetType.LOCAL_ITEM"/>.</summary>
    public List<string> itemsCannotBeRemovedList = [];

    /// <summary>Lets the player no longer take certain items off the car, until the tutorial ends.</summary>
    protected override void RunCommand()
    {
        List<string> fixedItemIds = itemTargetType switch
        {
            // this step has a list of its own
            ItemTargetType.LOCAL_ITEM => [.. itemsCannotBeRemovedList],

            // the player can take all items off the car again
            ItemTargetType.ANY_ITEM => [],

            // each other type stands for the item of a certain tutorial
            _ => [GameData.TutorialSettings.tutorialValues.GetItem(itemTargetType)],
        };

        // the undo action runs when the tutorial ends
        tutorialStage.EnsureUndoAction(nameof(itemsCannotBeRemovedList), static () => GameData.Haul.SetItemsCannotBeRemoved([]));
        GameData.Haul.SetItemsCannotBeRemoved(fixedItemIds);
    }
}
