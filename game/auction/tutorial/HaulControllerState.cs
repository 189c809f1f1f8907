namespace Vantor.Tutorial;

/// <summary>The tutorial step that sets which items the player can't take off the car again.</summary>
public class HaulControllerState : ImmediatelyEndingTutorialState
{
    public ItemTargetType itemTargetType;
    public List<string> itemsCannotBeRemovedList = [];

    static HaulData Haul => DataContainers.Get<RuntimeHaulScriptable>().Data;

    protected override void RunCommand()
    {
        tutorialStage.AddUndoAction(nameof(itemsCannotBeRemovedList), static () => Haul.SetItemsCannotBeRemoved([]));
        Haul.SetItemsCannotBeRemoved(itemTargetType switch
        {
            ItemTargetType.LOCAL_ITEM => [.. itemsCannotBeRemovedList],
            ItemTargetType.ANY_ITEM => [],
            _ => [DataContainers.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues.GetItem(itemTargetType)],
        });
    }
}
