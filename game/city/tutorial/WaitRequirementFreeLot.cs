namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player has a free lot.</summary>
public class WaitRequirementFreeLot : WaitRequirementsBase
{
    public string? FreeLotId { get; private set; }

    protected override bool CheckRequirementIsComplete()
    {
        FreeLotId = City.GetFreeLotView();
        return !string.IsNullOrEmpty(FreeLotId);
    }
}
