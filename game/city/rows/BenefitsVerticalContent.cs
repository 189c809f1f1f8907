using Engine;

namespace Vantor.UI;

/// <summary>Benefits below each other, with or without the lines of a grid.</summary>
public class BenefitsVerticalContent : Component
{
    public List<BenefitBuildingView> benefitBuildingViews = [];
    public bool hasGrid;

    protected override void OnCreated() => benefitBuildingViews.ForEach(row => row.SetGridObjectsActive(hasGrid));
}
