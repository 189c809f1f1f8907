namespace Vantor;

/// <summary>Shows the survey of an external service in a part of the screen.</summary>
public interface ISurveyView
{
    /// <summary>Raised for each message that the survey sends. The first message means that the player has finished.</summary>
    event Action? SurveyFinished;

    void LoadSurvey(string surveyUrl);

    void Close();
}
