namespace Engine;

/// <summary>Pictures of single models, framed by their size: the icon of an item always shows the item itself.</summary>
public static class Portrait
{
    public const float Turn = 32, Tilt = 24;

    [ThreadStatic]
    static SoftwarePainter? last;

    /// <summary>Draws a model on a clear ground, seen from where its point "portrait" looks or else from the usual corner.</summary>
    /// <param name="state">The state whose "when" lines are shown, such as a face's "happy"; none takes the look's own.</param>
    public static Picture Draw(Model model, int size = 256, Look look = Look.Normal, string skin = "", string state = "", float? turn = null, float? tilt = null)
    {
        var mesh = model.GetMesh(state.Length > 0 ? state : look.State());
        var (usualTurn, usualTilt) = FindView(model);
        var from = turn ?? usualTurn;
        return TakePainter(size, size).Draw([new PaintedMesh(mesh, Matrix4x4.Identity, model.GetPalette(skin, look).Colours)], Frame(mesh, from, tilt ?? usualTilt), Lighting.Studio.Turn(from));
    }

    /// <summary>Draws what lies within one of a model's points: it looks out of the picture, and its scale is the width and height of what is seen.</summary>
    public static Picture DrawFrame(Model model, ModelPoint frame, int height, string state = "", Lighting? lighting = null)
    {
        var (across, up) = (Vector3.TransformNormal(Vector3.UnitX, frame.Place).Length(), Vector3.TransformNormal(Vector3.UnitY, frame.Place).Length());
        var mesh = model.GetMesh(state);
        var (reach, direction) = (mesh.Bounds.Size.Length() + up, -Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitZ, frame.Place)));
        return TakePainter((int)MathF.Round(height * across / up), height).Draw([new PaintedMesh(mesh, Matrix4x4.Identity, model.GetPalette().Colours)],
            new View(frame.Position - direction * reach, direction, 0, 0, reach * 2, up), lighting);
    }

    static SoftwarePainter TakePainter(int width, int height) =>
        last is { } painter && painter.Width == width && painter.Height == height ? painter : last = new SoftwarePainter(width, height);

    /// <summary>Degrees around a model and above it from which it is best seen.</summary>
    public static (float Turn, float Tilt) FindView(Model model)
    {
        if (model.FindPoint("portrait") is not { } point)
            return (Turn, Tilt);
        var way = Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitZ, point.Place));
        return (float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)), float.RadiansToDegrees(MathF.Asin(way.Y)));
    }

    /// <summary>The closest view that holds every corner of the mesh.</summary>
    public static View Frame(MeshData mesh, float turn = Turn, float tilt = Tilt, float widthToHeight = 1, float margin = 0.03f)
    {
        var view = View.Framing(mesh.Bounds, turn, tilt, widthToHeight);
        var (right, up) = (view.Right, view.Up);
        var (least, most) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var vertex in mesh.Vertices)
        {
            var at = new Vector2(Vector3.Dot(vertex.Position - view.Position, right), Vector3.Dot(vertex.Position - view.Position, up));
            (least, most) = (Vector2.Min(least, at), Vector2.Max(most, at));
        }
        var (middle, size) = ((least + most) / 2, most - least);
        return view with
        {
            Position = view.Position + right * middle.X + up * middle.Y,
            Height = MathF.Max(0.01f, MathF.Max(size.Y, size.X / widthToHeight)) * (1 + margin * 2),
        };
    }
}
