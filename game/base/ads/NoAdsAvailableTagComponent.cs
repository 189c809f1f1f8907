namespace Vantor.UI;

/// <summary>Disables an ad button while its ad can't be watched, and shows the time until the next ad.</summary>
public class NoAdsAvailableTagComponent : Component
{
    const int FramesBetweenTextUpdates = 15;

    public AdButton button = null!;

    /// <summary>The button's normal label. It is hidden while the button shows the time until the next ad.</summary>
    public SceneObject label = null!;
    public SceneObject clockAvailableTag = null!;
    public Text txtCooldown = null!;

    int frame;
    bool? wasAvailable;

    public AdsStateData.AdAvailableMotive availableData { get; private set; }

    public static NoAdsAvailableTagComponent Build(SceneObject buttonFace, SceneObject label)
    {
        var tagObject = buttonFace.AddChild("no ad").FillParent();
        return tagObject.Add<NoAdsAvailableTagComponent>(tag =>
        {
            tag.label = label;
            tag.clockAvailableTag = tagObject.AddRow(row =>
            {
                row.AddIcon("clock", 22);
                tag.txtCooldown = row.AddEmptyText(Theme.CreateTextOnColour(17, Theme.OrangeEdge) with { Wraps = false });
            }, Theme.SpacingXS / 2).AlignChildren(Anchor.Centre).FillParent(Theme.SpacingXS);
            tag.clockAvailableTag.SetActive(false);
        });
    }

    protected override void OnEnabled() => wasAvailable = null;

    protected override void OnDisabled() => label.SetActive(true);

    protected override void OnStep()
    {
        availableData = GameData.AdsState.IsRewardedAdAvailable(button.GetAdLocation());
        if (availableData.isAvailable != wasAvailable)
            Show(availableData.isAvailable);
        if (clockAvailableTag.IsActiveSelf && frame++ % FramesBetweenTextUpdates == 0)
            txtCooldown.Content = availableData.adState!.nextAvailableOn - GameTimeController.GetServerCurrentTime() is { Ticks: >= 0 } left
                ? HelperConvertAndFormat.TimeSpanToTimeText(left)!
                : "----";
    }

    void Show(bool isAvailable)
    {
        wasAvailable = isAvailable;
        var isCooling = availableData.motive is AdsStateData.AvailableMotive.COOLDOWN_SHORT or AdsStateData.AvailableMotive.COOLDOWN_NEXT_DAY;
        frame = 0;
        label.SetActive(!isCooling);
        clockAvailableTag.SetActive(isCooling);
        button.SetEnabled(isAvailable);
    }
}
