namespace Engine;

/// <summary>Draws pictures of single models, such as the icons of items. Each model fills its picture.</summary>
public static class ModelPictureRenderer
{
    public const float DefaultTurnDegrees = 32, DefaultTiltDegrees = 24;

    [ThreadStatic]
    static SoftwareRenderer? lastRenderer;

    /// <summary>Draws a model on a transparent background. A point with the name "portrait" in the model's file can define the angle of view.</summary>
    /// <param name="state">The state of the model, such as "happy" for a face. If it is empty, the look determines the state: a model with the look
    /// <see cref="ModelLook.Broken"/> is shown in the state "broken".</param>
    public static Picture DrawModel(Model model, int pictureSize = 256, ModelLook look = ModelLook.Normal,
        string skin = "", string state = "", float? turn = null, float? tilt = null)
    {
        var mesh = model.GetMesh(state.Length > 0 ? state : look.GetMatchingModelStateName());
        var (usualTurn, usualTilt) = GetBestViewDegrees(model);
        var from = turn ?? usualTurn;
        return GetRenderer(pictureSize, pictureSize).Draw([new PlacedMesh(mesh, Matrix4x4.Identity, model.GetPalette(skin, look).Colours)],
            CreateViewOfMesh(mesh, from, tilt ?? usualTilt), Lighting.Studio.Rotate(from));
    }

    /// <summary>Draws a section of a model. A point of the model defines this section: the point's position is the middle of the picture, its scale is the
    /// width and height, and its z axis is directed at the viewer.</summary>
    public static Picture DrawModelSection(Model model, ModelAttachmentPoint sectionCentre, int pictureHeight,
        string modelState = "", Lighting? lighting = null)
    {
        var across = Vector3.TransformNormal(Vector3.UnitX, sectionCentre.ToPart).Length();
        var up = Vector3.TransformNormal(Vector3.UnitY, sectionCentre.ToPart).Length();
        var mesh = model.GetMesh(modelState);
        var reach = mesh.Bounds.Size.Length() + up;
        var direction = -Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitZ, sectionCentre.ToPart));
        return GetRenderer((int)MathF.Round(pictureHeight * across / up), pictureHeight)
            .Draw([new PlacedMesh(mesh, Matrix4x4.Identity, model.GetPalette().Colours)],
                new CameraView(sectionCentre.Position - direction * reach, direction, 0, 0, reach * 2, up), lighting);
    }

    static SoftwareRenderer GetRenderer(int width, int height) =>
        lastRenderer is { } painter && painter.Width == width && painter.Height == height ? painter : lastRenderer = new SoftwareRenderer(width, height);

    /// <summary>Returns the angles from which a model is best seen, in degrees: around it, and above the horizon.</summary>
    public static (float Turn, float Tilt) GetBestViewDegrees(Model model)
    {
        if (model.FindPoint("portrait") is not { } point)
            return (DefaultTurnDegrees, DefaultTiltDegrees);
        var direction = Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitZ, point.ToPart));
        return (float.RadiansToDegrees(MathF.Atan2(direction.X, direction.Z)), float.RadiansToDegrees(MathF.Asin(direction.Y)));
    }

    /// <summary>Returns the closest view that shows the whole mesh.</summary>
    public static CameraView CreateViewOfMesh(MeshData mesh,
        float turnDegrees = DefaultTurnDegrees, float tiltDegrees = DefaultTiltDegrees, float aspectRatio = 1, float margin = 0.03f)
    {
        var view = CameraView.CreateForBox(mesh.Bounds, turnDegrees, tiltDegrees, aspectRatio);
        var right = view.Right;
        var up = view.Up;
        var least = new Vector2(float.MaxValue);
        var most = new Vector2(float.MinValue);
        foreach (var vertex in mesh.Vertices)
        {
            var at = new Vector2(Vector3.Dot(vertex.Position - view.Position, right), Vector3.Dot(vertex.Position - view.Position, up));
            (least, most) = (Vector2.Min(least, at), Vector2.Max(most, at));
        }

        var middle = (least + most) / 2;
        var size = most - least;
        return view with
        {
            Position = view.Position + right * middle.X + up * middle.Y,
            Height = MathF.Max(0.01f, MathF.Max(size.Y, size.X / aspectRatio)) * (1 + margin * 2),
        };
    }
}
