namespace Vantor.Feedbacks;

/// <summary>Scales elements from one size to another.</summary>
public class ScaleTweenFeedback : BaseFeedback
{
    public ScaleTweenSettings[] targetsScaleTweenSettings = [];

    public void SetTargets(ScaleTweenSettings[] targets) => targetsScaleTweenSettings = targets;

    public override void PlayFeedback()
    {
        foreach (var settings in targetsScaleTweenSettings)
            settings.DoTween();
    }

    public override void StopFeedback()
    {
        foreach (var settings in targetsScaleTweenSettings)
            settings.KillTargetTweens();
    }
}
