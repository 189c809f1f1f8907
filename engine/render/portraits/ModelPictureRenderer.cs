namespace Engine;

/// <summary>Draws pictures of single models, such as the icons of items. Each model fills its picture.</summary>
public static class ModelPictureRenderer
{
    public const float DefaultTurnDegrees = 32, DefaultTiltDegrees = 24;

    /// <summary>The renderer of the last picture. It is used again for pictures of the same size, because it holds large arrays.</summary>
    [ThreadStatic]
    static SoftwareRenderer? lastRenderer;

    /// <summary>Draws a model on a transparent background. A point with the name "portrait" in the model's file can define the angle of view.</summary>
    /// <param name="state">The state of the model, such as "happy" for a face. If it is empty, the look determines the state: a model with the look
    /// <see cref="ModelLook.Broken"/> is shown in the state "broken".</param>
    /// <param name="turnDegrees">Degrees around the model; null for the best view.</param>
    /// <param name="tiltDegrees">Degrees above the horizon; null for the best view.</param>
    public static Picture DrawModel(Model model, int pictureSize = 256, ModelLook look = ModelLook.Normal,
        string skin = "", string state = "", float? turnDegrees = null, float? tiltDegrees = null)
    {
        var mesh = model.GetMesh(state.Length > 0 ? state : look.GetMatchingModelStateName());
        var placedMesh = new PlacedMesh(mesh, Matrix4x4.Identity, model.GetPalette(skin, look).Colours);

        var (bestTurn, bestTilt) = GetBestViewDegrees(model);
        var turn = turnDegrees ?? bestTurn;
        var view = CreateViewOfMesh(mesh, turn, tiltDegrees ?? bestTilt);

        // the light turns with the viewer, so that the model is lit from the same side in all pictures
        return GetRenderer(pictureSize, pictureSize).Draw([placedMesh], view, Lighting.Studio.Rotate(turn));
    }

    /// <summary>Draws a section of a model. A point of the model defines this section: the point's position is the middle of the picture, its scale is the
    /// width and height, and its z axis is directed at the viewer.</summary>
    public static Picture DrawModelSection(Model model, ModelAttachmentPoint sectionCentre, int pictureHeight,
        string modelState = "", Lighting? lighting = null)
    {
        var sectionWidth = Vector3.TransformNormal(Vector3.UnitX, sectionCentre.ToPart).Length();
        var sectionHeight = Vector3.TransformNormal(Vector3.UnitY, sectionCentre.ToPart).Length();
        var pictureWidth = (int)MathF.Round(pictureHeight * sectionWidth / sectionHeight);

        var mesh = model.GetMesh(modelState);
        var placedMesh = new PlacedMesh(mesh, Matrix4x4.Identity, model.GetPalette().Colours);

        // from this distance, the whole model is in front of the viewer
        var distance = mesh.Bounds.Size.Length() + sectionHeight;
        var direction = -Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitZ, sectionCentre.ToPart));
        var view = new CameraView(sectionCentre.Position - direction * distance, direction,
            VerticalFieldOfViewDegrees: 0, Near: 0, Far: distance * 2, Height: sectionHeight);
        return GetRenderer(pictureWidth, pictureHeight).Draw([placedMesh], view, lighting);
    }

    static SoftwareRenderer GetRenderer(int width, int height)
    {
        if (lastRenderer is null || lastRenderer.Width != width || lastRenderer.Height != height)
            lastRenderer = new SoftwareRenderer(width, height);
        return lastRenderer;
    }

    /// <summary>Returns the angles from which a model is best seen, in degrees: around it, and above the horizon.</summary>
    public static (float Turn, float Tilt) GetBestViewDegrees(Model model)
    {
        var portraitPoint = model.FindPoint("portrait");
        if (portraitPoint is null)
            return (DefaultTurnDegrees, DefaultTiltDegrees);

        // the front of the point faces the viewer
        var towardsViewer = Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitZ, portraitPoint.ToPart));
        var turn = MathF.Atan2(towardsViewer.X, towardsViewer.Z);
        var tilt = MathF.Asin(towardsViewer.Y);
        return (float.RadiansToDegrees(turn), float.RadiansToDegrees(tilt));
    }

    /// <summary>Returns the closest view that shows the whole mesh.</summary>
    /// <param name="margin">The margin on each side, as a fraction of the mesh's size in the picture.</param>
    public static CameraView CreateViewOfMesh(MeshData mesh,
        float turnDegrees = DefaultTurnDegrees, float tiltDegrees = DefaultTiltDegrees, float aspectRatio = 1, float margin = 0.03f)
    {
        // begins with a view of the box around the mesh, and then finds the part of this view that the mesh fills
        var view = CameraView.CreateForBox(mesh.Bounds, turnDegrees, tiltDegrees, aspectRatio);
        var right = view.Right;
        var up = view.Up;
        var lowerLeft = new Vector2(float.MaxValue);
        var upperRight = new Vector2(float.MinValue);
        foreach (var vertex in mesh.Vertices)
        {
            var fromCentre = vertex.Position - view.Position;
            var positionInView = new Vector2(Vector3.Dot(fromCentre, right), Vector3.Dot(fromCentre, up));
            lowerLeft = Vector2.Min(lowerLeft, positionInView);
            upperRight = Vector2.Max(upperRight, positionInView);
        }

        var middle = (lowerLeft + upperRight) / 2;
        var size = upperRight - lowerLeft;
        var requiredHeight = MathF.Max(size.Y, size.X / aspectRatio);
        return view with
        {
            Position = view.Position + right * middle.X + up * middle.Y,
            Height = MathF.Max(0.01f, requiredHeight) * (1 + margin * 2),
        };
    }
}
