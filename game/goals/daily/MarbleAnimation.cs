using Vantor.UI;

namespace Vantor.DailyTasks;

/// <summary>Animates marbles that jump from collected daily tasks to the progress bar and roll along it.</summary>
public sealed class MarbleAnimation : Component
{
    /// <summary>How long a marble takes to reach the progress bar.</summary>
    public const float JumpSeconds = 0.32f;

    /// <summary>How long a marble rolls along the progress bar.</summary>
    public const float RollSeconds = 0.55f;

    const float MarbleSize = 30, SecondsBetweenMarbles = 0.13f, TurnFactor = 22;

    public TrailController mysteryBoxTrail = null!;

    /// <param name="startPositions">The positions from which the marbles jump to the progress bar.</param>
    /// <param name="passedMysteryBoxCount">Where the marbles stop on the progress bar, measured in mystery boxes from the left.</param>
    public void RollMarbles(IReadOnlyList<Vector3> startPositions, float passedMysteryBoxCount)
    {
        var startFraction = mysteryBoxTrail.fillBar.currentValue;
        for (var index = 0; index < startPositions.Count; index++)
        {
            var endFraction = Math.Clamp(passedMysteryBoxCount / mysteryBoxTrail.GetTrailItems().Count(), 0, 1);
            StartRoutine(RollMarble(startPositions[index], startFraction, endFraction, delaySeconds: index * SecondsBetweenMarbles));
        }
    }

    /// <summary>Lets a marble jump to the end of the previous progress, roll along the bar to the new progress, and disappear.</summary>
    /// <param name="startFraction">Where the marble lands: 0 at the left end of the progress bar, 1 at the right end.</param>
    /// <param name="endFraction">Where the marble stops: 0 at the left end of the progress bar, 1 at the right end.</param>
    IEnumerator RollMarble(Vector3 startPosition, float startFraction, float endFraction, float delaySeconds)
    {
        yield return new WaitSeconds(delaySeconds);
        var marble = mysteryBoxTrail.Object.AddChild("marble").PinAt(Anchor.Centre, size: new(MarbleSize));
        try
        {
            DrawMarble(marble);
            marble.Position = startPosition;

            // positions are measured from the middle of the bar. The marble rolls a little above it
            var barWidth = mysteryBoxTrail.fillBar.GetFill().Width;
            var leftEnd = new Vector3(-barWidth / 2, MarbleSize / 4, 0);
            var (startDistance, endDistance) = (startFraction * barWidth, endFraction * barWidth);
            yield return marble.TweenLocalPosition(leftEnd + new Vector3(startDistance, 0, 0), JumpSeconds, Ease.QuadIn);
            yield return marble.TweenValue(() => startDistance, endDistance, distance => MoveMarble(marble, leftEnd, distance), RollSeconds, Ease.QuadOut);
            yield return marble.TweenScale(new(0.05f), 0.12f);
        }
        finally
        {
            marble.Destroy();
        }
    }

    /// <summary>Places a rolling marble at a distance from the left end of the progress bar, and turns it clockwise in proportion to the distance.</summary>
    static void MoveMarble(SceneObject marble, Vector3 leftEnd, float distance)
    {
        marble.LocalPosition = leftEnd + new Vector3(distance, 0, 0);
        var turnDegrees = -distance / MarbleSize * TurnFactor * MathF.PI;
        marble.LocalEulerAngles = new(0, 0, turnDegrees);
    }

    /// <summary>Gives the marble its colour and a reflection of light, and places it behind the mystery boxes.</summary>
    void DrawMarble(SceneObject marble)
    {
        var mysteryBoxes = mysteryBoxTrail.content;
        marble.SiblingIndex = mysteryBoxes.SiblingIndex;
        marble.Add<CachedUiLayer>();
        marble.AddBackground(DailyTaskItemView.MarbleStyle);

        var reflection = marble.AddChild("light");
        reflection.PinAt(Anchor.Centre, size: new(MarbleSize * 0.28f), offset: new(-MarbleSize * 0.2f, MarbleSize * 0.16f));
        reflection.AddBackground(new() { FillColour = new(1, 1, 1, 0.75f), CornerRadius = MarbleSize });
    }
}
