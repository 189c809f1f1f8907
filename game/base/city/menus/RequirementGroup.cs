namespace Vantor;

/// <summary>Stands where a price would be while the player has not come far enough: what is missing, and the way to a building that has to rise first.</summary>
public sealed class RequirementGroup : Component
{
    public BaseTransition transition = null!;
    public Text text = null!;
    public ButtonUI goButton = null!;

    /// <summary>The path of the building to go to.</summary>
    public string requirementBuildingId { get; private set; } = "";

    public void Hide() => transition.DoTween(false);

    public void Show(string message)
    {
        text.Content = message;
        goButton.Object.SetActive(false);
        transition.DoTween(true);
    }

    /// <summary>Shows the first requirement that the player does not meet.</summary>
    public void Show(IEnumerable<RequirementDataWithString> requirements)
    {
        var player = Containers.Get<RuntimePlayerDataScriptable>().Data;
        var missing = player.playerStatus.GetUnmetUpgradeRequirement(requirements, player.currentCity);
        Show(missing is null ? "" : PlayerStatusData.GetRequirementText(missing));
        if (missing is not { requirementType: EnumType.BUILDING_MAJOR_LEVEL, requirementSubType: { } path })
            return;
        requirementBuildingId = path;
        goButton.Object.SetActive(true);
    }
}
