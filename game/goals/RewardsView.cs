namespace Vantor.UI;

/// <summary>Shows the player what was just received.</summary>
public class RewardsView : Component
{
    public GroupTransition rewardViewTransition = null!;
}
