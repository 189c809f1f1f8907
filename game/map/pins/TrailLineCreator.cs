namespace Vantor;

/// <summary>The highway along the main pins. The part that the player has completed is golden.</summary>
public class TrailLineCreator : Component
{
    /// <summary>Lines for the whole highway and for the completed part.</summary>
    public LineView lineRenderer = null!, lineRendererDynamic = null!;

    /// <summary>Height in metres, just above the road.</summary>
    const float Height = 0.26f;

    /// <summary>Seconds between two steps of the growing line.</summary>
    const float StepTime = 0.06f;
    const int Steps = 20;

    readonly List<Vector3> completedPoints = [];
    Routine? growRoutine;

    /// <summary>Does nothing, because the highway is built together with the landscape.</summary>
    public void CreateTrailLine() { }

    /// <summary>Extends the golden line to the player's current pin. It grows step by step if the map is visible.</summary>
    public void RefreshTrailLine()
    {
        if (DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.GetLastProgressionPinOnMap() is not { } pin)
            return;
        growRoutine?.Stop();
        growRoutine = null;
        var reached = lineRenderer.Points.Count(point => point.X <= pin.Object.Position.X);
        if (completedPoints.Count == 0 || reached <= completedPoints.Count || !Object.ActiveInHierarchy)
            Show(reached);
        else
            growRoutine = StartRoutine(GrowTo(reached));
    }

    IEnumerator GrowTo(int reached)
    {
        var from = completedPoints.Count;
        for (var step = 1; step <= Steps; step++)
        {
            Show(from + (reached - from) * step / Steps);
            yield return new WaitSeconds(StepTime);
        }
    }

    void Show(int count)
    {
        if (completedPoints.Count == count)
            return;
        completedPoints.Clear();
        foreach (var point in lineRenderer.Points)
            if (completedPoints.Count < count)
                completedPoints.Add(point with { Y = Height });
        lineRendererDynamic.SetPoints(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(completedPoints));
    }
}
