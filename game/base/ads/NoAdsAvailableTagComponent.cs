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

    /// <summary>The number of frames for which the button has shown the time until the next ad.</summary>
    int framesWithClock;

    /// <summary>Whether the ad could be watched in the previous frame. Null before the first frame after the button was shown.</summary>
    bool? wasAvailable;

    public AdsStateData.AdAvailableMotive availableData { get; private set; }

    /// <summary>The clock with the time until the next ad. It takes the place of the label.</summary>
    SceneObject Clock { get => clockAvailableTag; set => clockAvailableTag = value; }

    /// <summary>Adds this component to an ad button, with the clock that replaces the button's label while the player must wait.</summary>
    /// <param name="buttonFace">The part of the button that contains its label.</param>
    public static NoAdsAvailableTagComponent Build(SceneObject buttonFace, SceneObject label)
    {
        var tagObject = buttonFace.AddChild("no ad").FillParent();

        var clock = tagObject.AddRow(spacing: Theme.SpacingXS / 2).AlignChildren(Anchor.Centre).FillParent(Theme.SpacingXS);
        clock.AddIcon("clock", 22);
        var cooldownText = clock.AddEmptyText(Theme.CreateTextOnColour(17, Theme.OrangeEdge) with { Wraps = false });
        clock.SetActive(false);

        return tagObject.Add<NoAdsAvailableTagComponent>(tag =>
        {
            tag.label = label;
            tag.Clock = clock;
            tag.txtCooldown = cooldownText;
        });
    }

    protected override void OnEnabled() => wasAvailable = null;

    protected override void OnDisabled() => label.SetActive(true);

    protected override void OnStep()
    {
        availableData = GameData.AdsState.GetAvailability(button.GetAdLocation());
        if (availableData.isAvailable != wasAvailable)
            UpdateButton(availableData.isAvailable);

        if (Clock.IsActiveSelf)
            UpdateClock();
    }

    /// <summary>Updates the time until the next ad: immediately when the clock appears, and then several times a second.</summary>
    void UpdateClock()
    {
        var mustUpdateTime = framesWithClock % FramesBetweenTextUpdates == 0;
        framesWithClock++;
        if (mustUpdateTime)
            ShowTimeUntilNextAd();
    }

    /// <summary>Enables or disables the button. While the player must wait for the next ad, the remaining time replaces the button's label.</summary>
    void UpdateButton(bool isAvailable)
    {
        wasAvailable = isAvailable;
        button.SetEnabled(isAvailable);

        // there can be other reasons as well, for example that no ad is ready
        var mustPlayerWait = availableData.motive is AdsStateData.AvailableMotive.COOLDOWN_SHORT or AdsStateData.AvailableMotive.COOLDOWN_NEXT_DAY;
        label.SetActive(!mustPlayerWait);
        Clock.SetActive(mustPlayerWait);
        framesWithClock = 0;
    }

    void ShowTimeUntilNextAd()
    {
        var timeLeft = availableData.adState!.nextAvailableOn - GameTimeController.GetServerCurrentTime();
        txtCooldown.Content = timeLeft >= TimeSpan.Zero ? HelperConvertAndFormat.TimeSpanToTimeText(timeLeft)! : "----";
    }
}
