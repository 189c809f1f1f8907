namespace Vantor;

/// <summary>
/// Shows a requirement that the player doesn't meet, in the place of a price. If another building must be upgraded first, a button leads there.
/// </summary>
public sealed class UnmetRequirementView : Component
{
    public BaseTransition transition = null!;
    public Text text = null!;
    public ButtonUI goButton = null!;

    /// <summary>The id of the building that the player must upgrade to meet the requirement, such as "pawnshop_path".</summary>
    public string requirementBuildingId { get; private set; } = "";

    public void Hide() => transition.Hide();

    /// <summary>Shows a message without the button that leads to another building.</summary>
    public void ShowRequirement(string message)
    {
        text.Content = message;
        goButton.Object.SetActive(false);
        transition.Show();
    }

    /// <summary>Shows the first of these requirements that the player doesn't meet.</summary>
    public void ShowRequirement(IEnumerable<RequirementDataWithString> requirements)
    {
        var player = GameData.Player;
        var unmetRequirement = player.playerStatus.GetUnmetUpgradeRequirement(requirements, player.currentCity);
        var message = unmetRequirement is null ? "" : PlayerStatusData.GetRequirementText(unmetRequirement);
        ShowRequirement(message);

        // another building must be upgraded first
        if (unmetRequirement is { requirementType: EnumType.BUILDING_MAJOR_LEVEL, requirementSubType: { } buildingId })
        {
            requirementBuildingId = buildingId;
            goButton.Object.SetActive(true);
        }
    }
}
