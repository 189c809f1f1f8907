namespace Vantor.RuntimeData;

/// <summary>A player's profile. The client sends it to change the profile, and the server answers with it.</summary>
public class PlayerInfoResponse : GameResponseBase
{
    public PlayerInfoData? playerInfo;
}
