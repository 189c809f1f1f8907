namespace Vantor;

public class CollectSurveyRequest
{
    public string surveyId = "";
}
