namespace Vantor.Feedbacks;

/// <summary>Points the player at something.</summary>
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
