namespace Vantor.UI;

/// <summary>
/// Presents a power-up that is new to the player in the middle of the screen. The power-up then appears at its usual place. A tap ends the presentation early.
/// </summary>
public class PowerUpUnlockAnimation : Component
{
    const float DiscSize = 250, DiscEdge = 14;

    public PowerUpBase powerUpBase = null!;

    public SceneObject powerUpIcon = null!;
    public UpdatableValueSimple powerUpAmount = null!;
    public BaseTransition powerUpAnimationTransitions = null!, powerUpScreenTranstion = null!;
    public GroupTransition powerUpTranstion = null!;
    public float screenTranstionDuration = 3, powerUpTranstionDuration = 1;

    /// <summary>The small button on the auction's page with which the player uses the power-up. It is hidden until the presentation ends.</summary>
    SceneObject UsualButton { get => powerUpIcon; set => powerUpIcon = value; }

    /// <summary>Lets the small button of the power-up grow.</summary>
    GroupTransition UsualButtonTransition { get => powerUpTranstion; set => powerUpTranstion = value; }

    /// <summary>Lets the large disc with the power-up's icon grow.</summary>
    BaseTransition DiscTransition { get => powerUpAnimationTransitions; set => powerUpAnimationTransitions = value; }

    /// <summary>Fades the whole presentation in and out.</summary>
    BaseTransition ScreenTransition { get => powerUpScreenTranstion; set => powerUpScreenTranstion = value; }

    bool isSkipped;

    /// <summary>If a power-up of this auction is new to the player, presents it. Each power-up is presented only once.</summary>
    public static IEnumerator PresentNewPowerUp(World world)
    {
        var newPowerUp = world.Scenes.FindAll<AuctionPowerUpBase>().Find(static powerUp => powerUp.IsNew());
        if (newPowerUp is null)
            yield break;

        var wasPresentedKey = $"power_up_celebrated_{newPowerUp.powerUpId}";
        if (PlayerPrefs.GetBool(wasPresentedKey))
            yield break;

        PlayerPrefs.SetBool(wasPresentedKey, true);
        var groupOfPowerUps = newPowerUp.Object.Parent!;
        var auctionScreen = groupOfPowerUps.Parent!;
        yield return Build(auctionScreen, newPowerUp, icon: $"power_up_{newPowerUp.powerUpId}").Animate();
    }

    public void DoAnimation() => StartRoutine(nameof(DoAnimation), Animate());

    IEnumerator Animate()
    {
        ShowAmount();
        UsualButton.SetActive(false);
        UsualButtonTransition.SetState(false);

        // shows the power-up in the middle of the screen, until the time is over or the player taps
        DiscTransition.SetState(false);
        DiscTransition.Show();
        ScreenTransition.Show();
        HelperCore.TriggerAudio(AudioList.AUCTION_ITEM_DISCOVERY);
        for (var secondsLeft = screenTranstionDuration; secondsLeft > 0 && !isSkipped; secondsLeft -= World.Time.DeltaSeconds)
            yield return null;

        // the usual button appears, while the presentation fades out
        UsualButtonTransition.Show();
        ScreenTransition.Hide();
        yield return new WaitSeconds(powerUpTranstionDuration);

        // the button must stay visible, even if something has interrupted its transition
        UsualButton.SetActive(true);
    }

    /// <summary>Shows how many power-ups the player owns. Tutorials don't show it, because the power-up is free in them.</summary>
    void ShowAmount()
    {
        var amount = powerUpBase.GetAmount();
        var isShown = amount >= 1 && !HelperCore.HasTutorial();
        powerUpAmount.Object.Parent!.SetActive(isShown);
        if (isShown)
            powerUpAmount.SetValue(amount);
    }

    /// <param name="powerUp">The new power-up that the animation presents to the player.</param>
    public static PowerUpUnlockAnimation Build(SceneObject parent, PowerUpBase powerUp, string icon)
    {
        var screen = parent.AddChild("new help").FillParent();
        screen.Add<BoxGraphic>(static shape => shape.Style = Theme.CurtainNight);
        screen.AddLightRays(Theme.Violet.WithAlpha(0.6f));
        var screenTransition = screen.AddFadeTransition();

        // from top to bottom: a title, the power-up's icon with the player's stock, and the description
        BuildTitle(screen);
        var stage = BuildStage(screen, icon);
        var amountText = BuildAmountBadge(stage);
        BuildDescription(screen, powerUp.GetDescription());

        var presentation = parent.Add<PowerUpUnlockAnimation>(view =>
        {
            view.powerUpBase = powerUp;
            view.powerUpAmount = AddAmountValue(amountText);
            view.DiscTransition = stage.AddScaleTransition();
            view.ScreenTransition = screenTransition;
            view.UsualButton = powerUp.Object;
            view.UsualButtonTransition = view.UsualButton.AddScaleTransition();
        });

        // a tap anywhere ends the presentation early
        screen.Add<Button>(button => button.Clicked.Add(() => presentation.isSkipped = true));
        screenTransition.SetState(false);
        return presentation;
    }

    /// <summary>Lets a text show a number of power-ups, such as "×3".</summary>
    static UpdatableValueSimple AddAmountValue(Text text) => text.Object.Add<UpdatableValueSimple>(value =>
    {
        value.valueText = text;
        value.SetFormatNumber(new CustomFormat(static number => $"×{number}"));
    });

    static void BuildTitle(SceneObject screen)
    {
        var title = new LocalizedText(TextTables.Auction, "power_up_new_title");
        screen.AddText(title, Theme.CreateTextOnColour(size: 52, Theme.DarkBrown) with { Wraps = false })
            .PinAt(Anchor.Centre, size: new(900, 70), offset: new(0, 232));
    }

    /// <summary>Builds the large disc with the power-up's icon in the middle of the screen.</summary>
    static SceneObject BuildStage(SceneObject screen, string icon)
    {
        const float glowSize = DiscSize * 2.4f, iconSize = DiscSize * 0.62f;

        var stage = screen.AddChild("stage").PinAt(Anchor.Centre, size: new(DiscSize), offset: new(0, 20));
        stage.AddIcon("glow", glowSize).PinAt(Anchor.Centre, size: new(glowSize));

        // the disc is higher than wide, because its edge is drawn below the round face
        stage.AddChild("disc").PinAt(Anchor.Top, size: new(DiscSize, DiscSize + DiscEdge)).Add<BoxGraphic>(static shape =>
            shape.Style = Theme.GetButtonStyle(ButtonStyle.Dark).Box with
            {
                CornerRadius = DiscSize / 2,
                EdgeHeight = DiscEdge,
                BorderWidth = 8,
                BorderColour = Theme.Orange,
            });
        stage.AddIcon(icon, iconSize).PinAt(Anchor.Centre, size: new(iconSize));
        return stage;
    }

    static Text BuildAmountBadge(SceneObject stage)
    {
        var badge = stage.AddChild("count").PinAt(Anchor.TopRight, size: new(92, 56), offset: new(16, 4));
        badge.Add<BoxGraphic>(static shape => shape.Style = Theme.Badge with { FillColour = Theme.GreenBottom, BorderWidth = 4 });
        var amount = badge.AddEmptyText(Theme.TextOnGlass with { FontSize = 32 });
        amount.FillParent(4);
        return amount;
    }

    static void BuildDescription(SceneObject screen, string description)
    {
        var tip = screen.AddChild("tip").PinAt(Anchor.Centre, size: new(560, 64), offset: new(0, -180));
        tip.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        tip.AddText(description, Theme.TextOnGlass with { FontSize = 26 }).FillParent(Theme.SpacingS);
    }
}
