namespace Vantor.UI;

/// <summary>Benefits below each other, with or without a grid behind them.</summary>
public class BenefitsVerticalContent : Component
{
    public BenefitBuildingView[] benefitBuildingViews = [];
    public bool hasGrid;

    protected override void OnCreated() => Array.ForEach(benefitBuildingViews, row => row.SetGridObjectsActive(hasGrid));
}
