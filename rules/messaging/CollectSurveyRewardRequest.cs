namespace Vantor;

public class CollectSurveyRewardRequest
{
    public string surveyId = "";
}
