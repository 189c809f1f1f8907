namespace Vantor.UI;

/// <summary>A list of the benefits of a building's level. If <see cref="hasGrid"/> is true, each benefit has its own background.</summary>
public class BenefitsVerticalContent : Component
{
    public BenefitBuildingView[] benefitBuildingViews = [];
    public bool hasGrid;

    protected override void OnCreated() => Array.ForEach(benefitBuildingViews, row => row.SetGridObjectsActive(hasGrid));
}
