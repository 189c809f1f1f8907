namespace Vantor;

/// <summary>Draws the highway that connects the map pins of the main trail. The part that the player has completed is golden.</summary>
public class TrailLineCreator : Component
{
    /// <summary>The line of the highway, including the part that the player hasn't completed yet.</summary>
    public LineView lineRenderer = null!;

    /// <summary>The golden line over the part of the highway that the player has completed.</summary>
    public LineView lineRendererDynamic = null!;

    /// <summary>Height at which the player's progress is drawn as a golden line on the highway, in metres.</summary>
    const float LineHeight = 0.26f;

    /// <summary>Seconds between two steps of the animation that extends the player's progress line on the highway.</summary>
    const float StepSeconds = 0.06f;
    const int StepCount = 20;

    readonly List<Vector3> completedPoints = [];
    Routine? growRoutine;

    /// <summary>Does nothing. The trail line is the map's highway, which <see cref="MapHighwayBuilder"/> has already built.</summary>
    public void CreateTrailLine() { }

    /// <summary>Extends the golden line to the player's latest pin. The line grows gradually if the map is visible.</summary>
    public void RefreshTrailLine()
    {
        if (DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.GetLastProgressionPinOnMap() is not { } pin)
            return;
        growRoutine?.Stop();
        growRoutine = null;
        var targetCount = lineRenderer.Points.Count(point => point.X <= pin.Object.Position.X);
        if (completedPoints.Count == 0 || targetCount <= completedPoints.Count || !Object.IsActiveInHierarchy)
            ShowCompletedPoints(targetCount);
        else
            growRoutine = StartRoutine(AnimateLineTo(targetCount));
    }

    IEnumerator AnimateLineTo(int targetCount)
    {
        var previousCount = completedPoints.Count;
        for (var step = 1; step <= StepCount; step++)
        {
            ShowCompletedPoints(previousCount + (targetCount - previousCount) * step / StepCount);
            yield return new WaitSeconds(StepSeconds);
        }
    }

    void ShowCompletedPoints(int count)
    {
        if (completedPoints.Count == count)
            return;
        completedPoints.Clear();
        foreach (var point in lineRenderer.Points)
            if (completedPoints.Count < count)
                completedPoints.Add(point with { Y = LineHeight });
        lineRendererDynamic.SetPoints(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(completedPoints));
    }
}
