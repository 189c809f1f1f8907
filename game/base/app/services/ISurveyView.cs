namespace Vantor;

/// <summary>Shows the survey of an external service in a part of the screen.</summary>
public interface ISurveyView
{
    /// <summary>Raised when the player has finished the survey.</summary>
    event Action? SurveyFinished;

    void LoadSurvey(string surveyUrl);

    void Close();
}
