namespace Vantor.Tutorial.Requirements;

/// <summary>There is room for a building.</summary>
public class WaitRequirementFreeLot : WaitRequirementsBase
{
    public string? FreeLot { get; private set; }

    protected override bool CheckRequirementIsComplete() => !string.IsNullOrEmpty(FreeLot = City.GetFreeLotView());
}
