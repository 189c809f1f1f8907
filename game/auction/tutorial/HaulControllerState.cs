namespace Vantor.Tutorial;

/// <summary>The tutorial step that sets which items the player can't take off the car again.</summary>
public class HaulControllerState : ImmediatelyEndingTutorialState
{
    public ItemTargetType itemTargetType;
    public List<string> itemsCannotBeRemovedList = [];

    protected override void RunCommand()
    {
        List<string> fixedItemIds = itemTargetType switch
        {
            ItemTargetType.LOCAL_ITEM => [.. itemsCannotBeRemovedList],
            ItemTargetType.ANY_ITEM => [],
            _ => [GameData.TutorialSettings.tutorialValues.GetItem(itemTargetType)],
        };
        tutorialStage.EnsureUndoAction(nameof(itemsCannotBeRemovedList), static () => GameData.Haul.SetItemsCannotBeRemoved([]));
        GameData.Haul.SetItemsCannotBeRemoved(fixedItemIds);
    }
}
