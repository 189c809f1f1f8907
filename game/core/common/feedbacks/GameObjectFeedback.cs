namespace Vantor.Feedbacks;

/// <summary>Switches objects on or off, and back.</summary>
public class GameObjectFeedback : BaseFeedback
{
    /// <summary>One object and what it becomes.</summary>
    public class GameObjectFeedbackSettings
    {
        public bool active;
        public SceneObject gameObject = null!;
    }

    public GameObjectFeedbackSettings[] gameObjectsFeedbackSettings = [];

    public override void PlayFeedback()
    {
        foreach (var settings in gameObjectsFeedbackSettings)
            settings.gameObject.SetActive(settings.active);
    }

    public override void StopFeedback()
    {
        foreach (var settings in gameObjectsFeedbackSettings)
            settings.gameObject.SetActive(!settings.active);
    }
}
