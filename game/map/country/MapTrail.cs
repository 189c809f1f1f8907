namespace Vantor;

/// <summary>Builds the highway from stop to stop.</summary>
static class MapTrail
{
    const float StepLength = 2, RoadHeight = 0.2f;

    /// <summary>It passes before the signs.</summary>
    static readonly Vector3 beforeSign = new(0, RoadHeight, 3.4f);

    public static TrailLineCreator Build(SceneObject country)
    {
        var way = GetWay();
        var points = Enumerable.Range(0, (int)(way.Length / StepLength) + 1).Select(step => way.At(step * StepLength / way.Length)).ToArray();
        var trail = new SceneObject("trail", country);
        Line("verge", Colour.FromHex("EFE3C2"), 4.6f, 0.16f);
        return trail.Add<TrailLineCreator>(lines =>
        {
            lines.lineRenderer = Line("road", Colour.FromHex("6B7280"), 3.2f, 0.2f);
            lines.lineRendererDynamic = Line("travelled", Colour.FromHex("FFC93C"), 1.8f, 0.26f);
            lines.lineRendererDynamic.SetPoints([]);
        });

        LineView Line(string name, Colour colour, float width, float height)
        {
            var line = new SceneObject(name, trail).Add<LineView>(view =>
            {
                view.Width = width;
                view.IsFlat = true;
                view.Colour = colour;
            });
            line.SetPoints([.. points.Select(point => point with { Y = height })]);
            return line;
        }
    }

    /// <summary>Through all main stops, in soft curves that never lead back.</summary>
    public static Path3 GetWay() => new([.. Containers.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData
        .Where(static pin => pin.progressionPinNumber > 0)
        .OrderBy(static pin => pin.progressionPinNumber)
        .Select(static pin => new Vector3(pin.pinPosition.X, 0, pin.pinPosition.Y) + beforeSign)], PathType.CatmullRom);
}
