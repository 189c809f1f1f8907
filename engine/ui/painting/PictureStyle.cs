namespace Engine;

/// <summary>How a picture is placed in its rectangle.</summary>
public sealed record PictureStyle
{
    /// <summary>Shows the whole picture, as large as possible and undistorted.</summary>
    public static readonly PictureStyle Fit = new();

    /// <summary>Fills the whole rectangle with the undistorted picture, and cuts off the rest.</summary>
    public static readonly PictureStyle Cover = new() { FitMode = PictureFit.Cover };

    public static readonly PictureStyle Stretch = new() { FitMode = PictureFit.Stretch };

    public PictureFit FitMode { get; init; }

    /// <summary>The side from which the picture appears gradually; see <see cref="Image.FillFraction"/>.</summary>
    public FillDirection PartialFillDirection { get; init; }

    /// <summary>The visible part, as fractions of the picture from its lower left corner; null for all
    /// of it. Below 0 and above 1, the picture repeats.</summary>
    public Box2? VisiblePart { get; init; }

    /// <summary>How grey the picture is, from 0 (all colours) to 1.</summary>
    public float Greyness { get; init; }

    public float CornerRadius { get; init; }
}

public enum PictureFit
{
    Inside,
    Cover,
    Stretch,
}

public enum FillDirection
{
    All,
    Left,
    Right,
    Bottom,
    Top,

    /// <summary>The picture appears clockwise around its centre, beginning at the top.</summary>
    Circle,
}
