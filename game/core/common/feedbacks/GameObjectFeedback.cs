namespace Vantor.Feedbacks;

/// <summary>Activates or deactivates objects. When the feedback is stopped, it does the opposite.</summary>
public class GameObjectFeedback : BaseFeedback
{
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

    /// <summary>An object, and whether the feedback activates or deactivates it.</summary>
    public class GameObjectFeedbackSettings
    {
        public bool active;
        public SceneObject gameObject = null!;
    }
}
