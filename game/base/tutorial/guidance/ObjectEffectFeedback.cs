namespace Vantor.Feedbacks;

/// <summary>A feedback that shows effects such as arrows, which point the player at objects.</summary>
public class ObjectEffectFeedback : BaseFeedback
{
    public ObjectEffectMonoBehaviour[] objectsEffect = [];

    public override void PlayFeedback()
    {
        foreach (var effect in objectsEffect)
            effect.ShowEffects();
    }

    public override void StopFeedback()
    {
        foreach (var effect in objectsEffect)
            effect.RemoveEffects();
    }
}
