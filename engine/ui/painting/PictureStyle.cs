namespace Engine;

/// <summary>How a picture is laid into its rectangle.</summary>
public sealed record PictureStyle
{
    /// <summary>As large as fits, undistorted.</summary>
    public static readonly PictureStyle Fit = new();

    /// <summary>Over the whole rectangle, undistorted; what is too much is cut off.</summary>
    public static readonly PictureStyle Cover = new() { Fits = PictureFit.Cover };

    public static readonly PictureStyle Stretch = new() { Fits = PictureFit.Stretch };

    public PictureFit Fits { get; init; }

    /// <summary>From where the picture fills up.</summary>
    public FillFrom Filling { get; init; }

    /// <summary>The part that is shown, as shares of the picture from its lower left corner; beyond 0 to 1 it repeats.</summary>
    public Box2? Part { get; init; }

    /// <summary>1 takes all colour out of it.</summary>
    public float Grey { get; init; }

    public float Radius { get; init; }
}

public enum PictureFit
{
    Inside,
    Cover,
    Stretch,
}

public enum FillFrom
{
    All,
    Left,
    Right,
    Bottom,
    Top,

    /// <summary>Clockwise from the top.</summary>
    Circle,
}
