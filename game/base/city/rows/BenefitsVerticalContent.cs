namespace Vantor.UI;

/// <summary>A list of the benefits of a building's level. Can show a background for each benefit, as in a grid.</summary>
public class BenefitsVerticalContent : Component
{
    public BenefitBuildingView[] benefitBuildingViews = [];
    public bool hasGrid;

    protected override void OnCreated() => Array.ForEach(benefitBuildingViews, row => row.SetGridObjectsActive(hasGrid));
}
