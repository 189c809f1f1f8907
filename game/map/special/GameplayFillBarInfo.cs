namespace Vantor;

/// <summary>Progress bar with a text. It is grey while it is disabled.</summary>
public class GameplayFillBarInfo : Component
{
    public FillBar fillBar = null!;
    public SceneObject fill = null!;
    public Text countTxt = null!;
    public Colour disableColor = new(0.5f, 0.5f, 0.5f);

    ImageGraphicGroup greyEffect = null!;

    public static GameplayFillBarInfo Build(SceneObject parent)
    {
        var bar = parent.AddAnimatedProgressBar(Theme.Sky, Theme.SkyBottom, height: 28);
        var text = bar.Object.AddEmptyText(Theme.CardName with { FontSize = 15, Wraps = false });
        text.FillParent();

        return bar.Object.Add<GameplayFillBarInfo>(info =>
        {
            info.fillBar = bar;
            info.fill = bar.slicedFilledImage!.Object;
            info.countTxt = text;

            // a disabled bar is light grey, so that its text stays readable
            info.greyEffect = info.Object.Add<ImageGraphicGroup>();
            info.disableColor = new(0.86f, 0.86f, 0.86f);
        });
    }

    public void Fill(float fillValue, string text, bool enabled)
    {
        fillBar.ResetBar();
        fillBar.SetTargetFillValue(fillValue);
        countTxt.Content = text;
        SetActiveBar(enabled);
    }

    /// <summary>Makes the bar grey and empty while it is disabled.</summary>
    public void SetActiveBar(bool enabled)
    {
        greyEffect.CrossFadeColour(enabled ? Colour.White : disableColor, 0, ignoreTimeScale: true, useAlpha: true);
        fill.SetActive(enabled);
    }
}
