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

    (string Message, IReadOnlyList<RewardValueDataWithString> Rewards)? closedParcel;

    /// <summary>Returns the next parcel, or null if there are no more.</summary>
    protected abstract (string Message, IReadOnlyList<RewardValueDataWithString> Rewards)? TakeNextParcel();

    /// <summary>The picture to show for a parcel without rewards.</summary>
    protected virtual Picture? ProductPicture => null;

    protected static UIPage Build<T>(SceneObject canvas, string name) where T : ParcelPopup, new()
    {
        var root = canvas.AddChild(name).FillParent();
        var popup = root.Add<T>();
        var page = root.AddDialog(new(TextTables.Store, "parcel_title"), popup.BuildContent, PopupWidth, popup.GoToNextOrClose).ConvertToPage(name);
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

    void ShowNextParcel()
    {
        if (TakeNextParcel() is not { } next)
        {
            World.PostToMainThread(ClosePopup);
            return;
        }

        panelInfo.SetState(false);
        parcelImage.Picture = Icons.GetPortrait("store_parcel");
        parcelImage.Object.LocalScale = new(0.4f);
        parcelImage.Object.TweenScale(Vector3.One, 0.4f, Ease.BackOut, unscaled: true);
        closedParcel = next;
        CallLater(OpenSeconds, OpenParcel);
    }

    void OpenParcel()
    {
        if (closedParcel is not (var message, var rewards))
            return;

        closedParcel = null;
        HelperCore.TriggerAudio(AudioList.STORE_STRING);
        parcelImage.Picture = Icons.GetPortrait("store_parcel-open");
        parcelImage.Object.TweenRotationSwing(new(0, 0, 8), 0.4f);
        confetti.Play();
        txtMessage.Content = message;
        foreach (var child in rewardsHolder.Children.ToArray())
            child.Destroy();
        if (rewards.Count == 0)
            AddReward(ProductPicture);
        foreach (var reward in rewards)
        {
            var rewardObject = AddReward(ProductPresentation.GetPicture(reward));
            if (reward.value > 1)
                rewardObject.AddText($"× {HelperConvertAndFormat.FormatNumber(reward.value)}", Theme.CardName with { FontSize = 18, Wraps = false })
                    .PinAt(Anchor.Bottom, size: new(RewardSize + 8, 26));
        }

        panelInfo.DoTween(true);

        SceneObject AddReward(Picture? picture)
        {
            var rewardObject = rewardsHolder.AddChild("thing").SetSize(RewardSize + 8, RewardSize + 30);
            rewardObject.AddPicture(picture, RewardSize).PinAt(Anchor.Top, size: new(RewardSize));
            return rewardObject;
        }
    }

    protected virtual bool HasNextParcel => false;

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
