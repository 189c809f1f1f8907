namespace Vantor.RuntimeData;

/// <summary>A player's profile, as it is sent to be changed and as it comes back.</summary>
public class PlayerInfoResponse : GameResponseBase
{
    public PlayerInfoData? playerInfo;
}
