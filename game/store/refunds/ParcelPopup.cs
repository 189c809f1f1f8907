namespace Vantor.UI;

/// <summary>A popup with a parcel that opens and then shows its contents.</summary>
public abstract class ParcelPopup : Component
{
    const float PopupWidth = 640, ParcelSize = 220, RewardSize = 92, OpenSeconds = 0.9f;

    public Text txtMessage = null!;
    public Image parcelImage = null!;
    public SceneObject rewardsHolder = null!;
    public GroupTransition panelInfo = null!;
    public Confetti confetti = null!;

    /// <summary>The parcel that the popup shows, until it opens. Then null.</summary>
    (string Message, IReadOnlyList<RewardValueDataWithString> Rewards)? closedParcel;

    /// <summary>Returns the next parcel, or null if there are no more.</summary>
    protected abstract (string Message, IReadOnlyList<RewardValueDataWithString> Rewards)? TakeNextParcel();

    /// <summary>The picture to show for a parcel without rewards.</summary>
    protected virtual Picture? ProductPicture => null;

    /// <summary>Builds the popup as a page that opens under the given name. Each time it opens, it shows the next parcel.</summary>
    protected static UIPage Build<T>(SceneObject canvas, string pageName) where T : ParcelPopup, new()
    {
        var root = canvas.AddChild(pageName).FillParent();
        var popup = root.Add<T>();
        var dialog = root.AddDialog(new(TextTables.Store, "parcel_title"), popup.BuildContent, PopupWidth, close: popup.GoToNextOrClose);
        var page = dialog.ConvertToPage(pageName);
        popup.confetti = root.AddChild("confetti").PinAt(Anchor.Centre, size: new(10)).Add<Confetti>();
        page.onEnterPage.Add(popup.ShowNextParcel);
        return page;
    }

    void BuildContent(SceneObject panel)
    {
        var parcelArea = panel.AddChild("parcel").SetSize(height: ParcelSize);
        parcelArea.AddSkyBackground(ParcelSize);
        parcelImage = parcelArea.AddEmptyPicture(ParcelSize);
        parcelImage.PinAt(Anchor.Centre, size: new(ParcelSize));

        var info = panel.AddColumn(spacing: Theme.SpacingM, name: "info");
        txtMessage = info.AddEmptyText(Theme.Message with { FontSize = 20 });
        rewardsHolder = info.AddRow(spacing: Theme.SpacingM, name: "things").SetSize(height: RewardSize + 34).AlignChildren(Anchor.Centre);
        panelInfo = info.AddScaleTransition();

        panel.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Rewards, "continue"), GoToNextOrClose).PressOnEnterKey();
    }

    /// <summary>Shows the next parcel, which opens by itself after a moment. Closes the popup if there is none.</summary>
    void ShowNextParcel()
    {
        var nextParcel = TakeNextParcel();
        if (nextParcel is null)
        {
            // closes the popup after this method, because the popup may still be opening
            World.PostToMainThread(ClosePopup);
            return;
        }

        closedParcel = nextParcel;
        ShowClosedParcel();
        CallLater(OpenSeconds, OpenParcel);
    }

    /// <summary>Lets a closed parcel appear with an animation. The message and the rewards stay hidden until it opens.</summary>
    void ShowClosedParcel()
    {
        const float startScale = 0.4f, growSeconds = 0.4f;
        panelInfo.SetState(doEnable: false);
        parcelImage.Picture = Icons.GetModelPicture("store_parcel");
        parcelImage.Object.LocalScale = new(startScale);
        parcelImage.Object.TweenScale(Vector3.One, growSeconds, Ease.BackOut, unscaled: true);
    }

    /// <summary>Opens the parcel and shows its contents. Does nothing if the player has already opened it with a tap.</summary>
    void OpenParcel()
    {
        if (closedParcel is not { } parcel)
            return;

        closedParcel = null;
        HelperCore.TriggerAudio(AudioList.STORE_STRING);
        parcelImage.Picture = Icons.GetModelPicture("store_parcel-open");
        parcelImage.Object.TweenRotationSwing(new(0, 0, 8), 0.4f);
        confetti.Play();

        txtMessage.Content = parcel.Message;
        ShowRewards(parcel.Rewards);
        panelInfo.Show();
    }

    /// <summary>Shows the pictures of the rewards instead of those of the previous parcel.</summary>
    void ShowRewards(IReadOnlyList<RewardValueDataWithString> rewards)
    {
        foreach (var child in rewardsHolder.Children.ToArray())
            child.Destroy();

        // a parcel without rewards shows the product that the player has bought
        if (rewards.Count == 0)
            AddReward(ProductPicture, amount: 1);
        foreach (var reward in rewards)
            AddReward(ProductPresentation.GetPicture(reward), reward.value);
    }

    /// <summary>Adds the picture of a reward, and below it the amount if there is more than one.</summary>
    void AddReward(Picture? picture, int amount)
    {
        var rewardObject = rewardsHolder.AddChild("thing").SetSize(RewardSize + 8, RewardSize + 30);
        rewardObject.AddPicture(picture, RewardSize).PinAt(Anchor.Top, size: new(RewardSize));
        if (amount > 1)
            rewardObject.AddText($"× {HelperConvertAndFormat.FormatNumber(amount)}", Theme.CardName with { FontSize = 18, Wraps = false })
                .PinAt(Anchor.Bottom, size: new(RewardSize + 8, 26));
    }

    /// <summary>True if the button leads to another parcel. With false, it closes the popup.</summary>
    protected virtual bool HasNextParcel => false;

    /// <summary>Called when the player taps the button or the cross of the popup.</summary>
    void GoToNextOrClose()
    {
        // the first tap only opens the parcel, so that the player sees the rewards before the popup can be closed
        if (closedParcel is not null)
            OpenParcel();
        else if (HasNextParcel)
            ShowNextParcel();
        else
            ClosePopup();
    }

    static void ClosePopup() => Send(new TriggerClosePopup());
}
