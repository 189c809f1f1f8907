using System.Text.Json.Serialization;
using Vantor.RuntimeData;

namespace Vantor;

/// <summary>Base of every answer of the game server: whatever the operation changed comes along as whole blocks.</summary>
public class GameResponseBase
{
    public PlayerMissionData? playerMission;
    public List<AuctionData>? changedAuctionData;
    public PlayerSurveyData? playerSurveys;
    public ExtrasData? extras;

    /// <summary>The server's time when it answered.</summary>
    public DateTime? serverTime;

    /// <summary>The server's result or error code.</summary>
    [JsonPropertyName("code")]
    public int requestCode = 200;
}
