using Vantor.UI;

namespace Vantor.DailyTasks;

/// <summary>Animates marbles that jump from collected daily tasks to the progress bar and roll along it.</summary>
public sealed class MarbleAnimation : Component
{
    const float Size = 30, LeapTime = 0.32f, RollTime = 0.55f, StartInterval = 0.13f, Turn = 22;

    public TrailController trail = null!;

    /// <param name="startPositions">The positions from which the marbles jump to the progress bar.</param>
    /// <param name="endPosition">Where the marbles stop on the progress bar, measured in mystery boxes from the left.</param>
    public void Roll(IReadOnlyList<Vector3> startPositions, float endPosition)
    {
        for (var index = 0; index < startPositions.Count; index++)
            StartRoutine(Roll(startPositions[index], Math.Clamp(endPosition / trail.GetTrailItems().Count(), 0, 1), index * StartInterval));
    }

    IEnumerator Roll(Vector3 startPosition, float endFraction, float delaySeconds)
    {
        yield return new WaitSeconds(delaySeconds);
        var marble = trail.Object.Child("marble").PinAt(new(0.5f), new(Size));
        try
        {
            marble.SiblingIndex = trail.content.SiblingIndex;
            marble.Add<TextureLayer>();
            marble.AddBackground(DailyTaskItemView.Marble);
            marble.Child("light").PinAt(new(0.5f), new(Size * 0.28f), new(-Size * 0.2f, Size * 0.16f))
                .AddBackground(new() { Fill = new(1, 1, 1, 0.75f), Radius = Size });
            marble.Position = startPosition;
            var width = trail.fillBar.GetFill().Width;
            var start = new Vector3(-width / 2, Size / 4, 0);
            yield return marble.TweenLocalPosition(start, LeapTime, Ease.QuadIn);
            yield return marble.TweenValue(static () => 0, endFraction * width, distance =>
            {
                marble.LocalPosition = start + new Vector3(distance, 0, 0);
                marble.LocalAngles = new(0, 0, -distance / Size * Turn * MathF.PI);
            }, RollTime, Ease.QuadOut);
            yield return marble.TweenScale(new(0.05f), 0.12f);
        }
        finally
        {
            marble.Destroy();
        }
    }
}
