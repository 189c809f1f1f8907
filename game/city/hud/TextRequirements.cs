namespace Vantor;

/// <summary>Lists requirements in words.</summary>
public class TextRequirements : Component
{
    public Text text = null!;

    public void SetTextRequirements(RequirementData[] requirements) => text.Content = PlayerStatusData.GetRequirementText(requirements);
}
