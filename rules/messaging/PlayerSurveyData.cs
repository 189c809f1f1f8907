namespace Vantor.RuntimeData;

/// <summary>The surveys for which a player has already received the reward.</summary>
[PlayerRecord("PlayerSurveyData")]
public class PlayerSurveyData
{
    public List<string> collectedSurveys = [];
}
