namespace Vantor.Web;

/// <summary>The server's answer for a watched ad.</summary>
public class AdRewardResponse : GameResponseBase;
