namespace Vantor.UI;

/// <summary>Shows the value that a requirement demands, such as a certain player level.</summary>
public class RequirementView : Component
{
    public Text value = null!;

    public void Fill(RequirementData requirement) => value.Content = requirement.value;
}

/// <summary>Shows a list of requirements, each in its own view.</summary>
public class RequirementsController : Component
{
    public Dictionary<RequirementsType, RequirementView> requirements = [];

    public void Fill(RequirementData[] requirementList)
    {
        foreach (var view in requirements.Values)
            view.Object.SetActive(false);
        foreach (var requirement in requirementList)
        {
            if (!requirements.TryGetValue(requirement.requirementSubType, out var view))
                continue;

            view.Object.SetActive(true);
            view.Fill(requirement);
        }
    }
}
