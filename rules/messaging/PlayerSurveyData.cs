namespace Vantor.RuntimeData;

/// <summary>The surveys whose reward a player has.</summary>
[PlayerRecord("PlayerSurveyData")]
public class PlayerSurveyData
{
    public List<string> collectedSurveys = [];
}
