namespace Vantor.Web;

/// <summary>How many ads the player may still watch, by place.</summary>
public class AdControlResponse : GameResponseBase
{
    public List<RewardedAdState> playerAdControlList = [];
}
