namespace Vantor.UI;

/// <summary>A list of benefits, with or without a grid.</summary>
public class BenefitsVerticalContent : Component
{
    public BenefitBuildingView[] benefitBuildingViews = [];
    public bool hasGrid;

    protected override void OnCreated() => Array.ForEach(benefitBuildingViews, row => row.SetGridObjectsActive(hasGrid));
}
