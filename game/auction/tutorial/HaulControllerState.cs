namespace Vantor.Tutorial;

/// <summary>Sets which items can't be taken off the car once they are on it.</summary>
public class HaulControllerState : CommandTutorialState
{
    public ItemTargetType itemTargetType;
    public List<string> itemsCannotBeRemovedList = [];

    static HaulData Haul => DataContainers.Get<RuntimeHaulScriptable>().Data;

    protected override void Command()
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
