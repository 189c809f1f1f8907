namespace Vantor.Web;

/// <summary>The server's answer after the player has watched an ad and requested the reward.</summary>
public class AdRewardResponse : GameResponseBase;
