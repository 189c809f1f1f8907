namespace Vantor;

/// <summary>Shows a list of requirements as text.</summary>
public class TextRequirements : Component
{
    public Text text = null!;

    public void SetTextRequirements(RequirementData[] requirements) => text.Content = PlayerStatusData.GetRequirementText(requirements);
}
