using Vantor.UI;

namespace Vantor.DailyTasks;

/// <summary>Animates marbles that jump from collected daily tasks to the progress bar and roll along it.</summary>
public sealed class MarbleAnimation : Component
{
    const float MarbleSize = 30, JumpSeconds = 0.32f, RollSeconds = 0.55f, SecondsBetweenMarbles = 0.13f, TurnFactor = 22;

    public TrailController mysteryBoxTrail = null!;

    /// <param name="startPositions">The positions from which the marbles jump to the progress bar.</param>
    /// <param name="passedMysteryBoxCount">Where the marbles stop on the progress bar, measured in mystery boxes from the left.</param>
    public void RollMarbles(IReadOnlyList<Vector3> startPositions, float passedMysteryBoxCount)
    {
        for (var index = 0; index < startPositions.Count; index++)
            StartRoutine(RollMarbles(startPositions[index],
                Math.Clamp(passedMysteryBoxCount / mysteryBoxTrail.GetTrailItems().Count(), 0, 1), index * SecondsBetweenMarbles));
    }

    IEnumerator RollMarbles(Vector3 startPosition, float endFraction, float delaySeconds)
    {
        yield return new WaitSeconds(delaySeconds);
        var marble = mysteryBoxTrail.Object.AddChild("marble").PinAt(Anchor.Centre, size: new(MarbleSize));
        try
        {
            marble.SiblingIndex = mysteryBoxTrail.content.SiblingIndex;
            marble.Add<CachedUiLayer>();
            marble.AddBackground(DailyTaskItemView.MarbleStyle);
            marble.AddChild("light").PinAt(Anchor.Centre, size: new(MarbleSize * 0.28f), offset: new(-MarbleSize * 0.2f, MarbleSize * 0.16f))
                .AddBackground(new() { FillColour = new(1, 1, 1, 0.75f), CornerRadius = MarbleSize });
            marble.Position = startPosition;
            var width = mysteryBoxTrail.fillBar.GetFill().Width;
            var start = new Vector3(-width / 2, MarbleSize / 4, 0);
            yield return marble.TweenLocalPosition(start, JumpSeconds, Ease.QuadIn);
            yield return marble.TweenValue(static () => 0, endFraction * width, distance =>
            {
                marble.LocalPosition = start + new Vector3(distance, 0, 0);
                marble.LocalEulerAngles = new(0, 0, -distance / MarbleSize * TurnFactor * MathF.PI);
            }, RollSeconds, Ease.QuadOut);
            yield return marble.TweenScale(new(0.05f), 0.12f);
        }
        finally
        {
            marble.Destroy();
        }
    }
}
