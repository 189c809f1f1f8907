namespace Vantor.UI;

/// <summary>Shows one requirement's value.</summary>
public class RequirementView : Component
{
    public Text value = null!;

    public void Fill(RequirementData requirement) => value.Content = requirement.value;
}

/// <summary>Shows those of its views whose requirements are asked for.</summary>
public class RequirementsController : Component
{
    public Dictionary<RequirementsType, RequirementView> requirements = [];

    public void Fill(RequirementData[] list)
    {
        foreach (var view in requirements.Values)
            view.Object.SetActive(false);
        foreach (var requirement in list)
            if (requirements.TryGetValue(requirement.requirementSubType, out var view))
            {
                view.Object.SetActive(true);
                view.Fill(requirement);
            }
    }
}
