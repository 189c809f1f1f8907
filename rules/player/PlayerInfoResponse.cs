namespace Vantor.RuntimeData;

/// <summary>A player's profile. It is both the request for changing it and the answer.</summary>
public class PlayerInfoResponse : GameResponseBase
{
    public PlayerInfoData? playerInfo;
}
