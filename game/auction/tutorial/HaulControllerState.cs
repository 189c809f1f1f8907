namespace Vantor.Tutorial;

/// <summary>Says which finds stay on the car once they are there.</summary>
public class HaulControllerState : CommandTutorialState
{
    public ItemTargetType itemTargetType;
    public List<string> itemsCannotBeRemovedList = [];

    static HaulData Haul => Containers.Get<RuntimeHaulScriptable>().Data;

    protected override void Command()
    {
        tutorialStage.Borrow(nameof(itemsCannotBeRemovedList), static () => Haul.SetItemsCannotBeRemoved([]));
        Haul.SetItemsCannotBeRemoved(itemTargetType switch
        {
            ItemTargetType.LOCAL_ITEM => [.. itemsCannotBeRemovedList],
            ItemTargetType.ANY_ITEM => [],
            _ => [Containers.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues.GetItem(itemTargetType)],
        });
    }
}
