namespace Vantor;

public enum FillBarType
{
    Image = 0,
    Slider = 1,
    SlicedFilledImage = 2,
    Transform = 3,
}

/// <summary>A progress bar that moves smoothly to its new value, and invokes a callback in each frame of this movement.</summary>
public class FillBar : Component
{
    /// <summary>Values whose difference is at most this count as equal, see <see cref="Approximately"/>.</summary>
    const float Tolerance = 0.005f;

    /// <summary>The smallest value that is drawn. Anything smaller would only be a thin line at the bar's round end.</summary>
    public const float MinVisibleValue = 0.01f;

    public FillBarType fillBarType;
    public Image? image;
    public Slider? slider;

    /// <summary>The filled part of the bar, as a rectangle whose width shows the value. Its rounded corners are complete at any width.</summary>
    public AnchoredRect? slicedFilledImage;
    public SceneObject? transformFill;
    public EffectType effectType;
    public float effectSpeed = 5;
    public Text? text;
    public CallbackList<float> OnUpdateFillBar = new();

    /// <summary>Speed of the movement, for <see cref="EffectType.Smooth"/>.</summary>
    float velocity;

    /// <summary>The value that the bar moves to.</summary>
    public float targetValue { get; protected set; }

    /// <summary>The value that the movement has reached.</summary>
    public float currentValue { get; protected set; }

    /// <summary>Sets the value that the bar moves to.
    /// If <paramref name="force"/> is true, the bar jumps to this value without invoking <see cref="OnUpdateFillBar"/>.</summary>
    public void SetTargetFillValue(float value, bool force = false)
    {
        // the value may be the result of a division by 0
        targetValue = float.IsFinite(value) ? value : 0;
        if (!force)
            return;

        currentValue = targetValue;
        SetFillBarValue(targetValue);
    }

    public void ResetBar() => SetTargetFillValue(0, force: true);

    public void SetText(string value)
    {
        if (text is not null)
            text.Content = value;
    }

    public void SetActiveBar(bool active) => Object.SetActive(active);

    /// <summary>Shows a value immediately.</summary>
    protected virtual void SetFillBarValue(float value)
    {
        switch (fillBarType)
        {
            case FillBarType.Image:
                image!.FillFraction = value;
                break;
            case FillBarType.Slider:
                slider!.Value = value;
                break;
            case FillBarType.SlicedFilledImage:
                slicedFilledImage!.AnchorMax = new Vector2(Math.Clamp(value, 0, 1), slicedFilledImage.AnchorMax.Y);
                var isVisible = value >= MinVisibleValue;
                slicedFilledImage.Object.Get<BoxGraphic>()?.Enabled = isVisible;
                break;
            case FillBarType.Transform:
                transformFill!.LocalScale = transformFill.LocalScale with { X = value };
                break;
        }
    }

    /// <summary>Returns the value that the bar shows now.</summary>
    public float GetFillBarValue() => fillBarType switch
    {
        FillBarType.Image => image!.FillFraction,
        FillBarType.Slider => slider!.Value,
        FillBarType.SlicedFilledImage => slicedFilledImage!.AnchorMax.X,
        FillBarType.Transform => transformFill!.LocalScale.X,
        _ => throw new ArgumentOutOfRangeException(nameof(fillBarType)),
    };

    /// <summary>Returns the value of the full bar.</summary>
    public float GetFillBarMaxValue() => fillBarType == FillBarType.Slider ? slider!.MaxValue : 1;

    /// <summary>Returns the rectangle that the full bar covers.</summary>
    public AnchoredRect GetFill() => fillBarType switch
    {
        FillBarType.Image => image!.Rect,
        FillBarType.Slider => slider!.Rect,
        FillBarType.SlicedFilledImage => slicedFilledImage!.Object.Parent!.Rect!,
        _ => throw new InvalidOperationException("a scaled object has no rectangle to run along"),
    };

    /// <summary>Checks whether the bar has arrived at its target value.</summary>
    public bool FillIsComplete() => currentValue == targetValue;

    public static bool Approximately(float value, float other) => MathF.Abs(value - other) <= Tolerance;

    protected override void OnStep()
    {
        if (targetValue == currentValue)
            return;

        // the bar never shows more than 1, although currentValue can be larger
        var shownValue = GetFillBarValue();
        var hasArrived = Approximately(shownValue, targetValue) || Approximately(currentValue, targetValue);
        currentValue = hasArrived ? targetValue : GetNextValue(World.Time.DeltaSeconds);
        SetFillBarValue(currentValue);
        OnUpdateBar(currentValue);
    }

    /// <summary>Returns the value to which the bar moves in this frame.</summary>
    /// <param name="delta">Seconds since the last frame.</param>
    float GetNextValue(float delta) => effectType switch
    {
        EffectType.Smooth => Maths.SpringTowards(currentValue, targetValue, ref velocity, effectSpeed * delta, delta),
        EffectType.Lerp => Maths.Lerp(currentValue, targetValue, Math.Clamp(effectSpeed * delta, 0, 1)),
        _ => targetValue,
    };

    protected virtual void OnUpdateBar(float value) => OnUpdateFillBar.Invoke(value);

    public enum EffectType
    {
        /// <summary>Jumps to the new value.</summary>
        Normal = 0,

        /// <summary>Moves to the new value like a damped spring.</summary>
        Smooth = 1,

        /// <summary>Moves by a fraction of the remaining distance in each frame.</summary>
        Lerp = 2,
    }
}
