namespace Vantor.UI;

/// <summary>A popup with a parcel that opens and then shows its contents.</summary>
public abstract class ParcelPopup : Component
{
    const float Width = 640, ParcelSize = 220, ThingSize = 92, OpenSeconds = 0.9f;

    public Text txtMessage = null!;
    public Image parcel = null!;
    public SceneObject rewardsHolder = null!;
    public GroupTransition panelInfo = null!;
    public Confetti confetti = null!;

    (string Message, IReadOnlyList<RewardValueDataWithString> Rewards)? unopened;

    /// <summary>Returns the next parcel, or null if there are no more.</summary>
    protected abstract (string Message, IReadOnlyList<RewardValueDataWithString> Rewards)? TakeNext();

    /// <summary>The picture to show for a parcel without rewards.</summary>
    protected virtual Picture? ProductPicture => null;

    protected static UIPage Build<T>(SceneObject canvas, string name) where T : ParcelPopup, new()
    {
        var root = canvas.Child(name).FillParent();
        var popup = root.Add<T>();
        var page = root.Dialog(new(Texts.Store, "parcel_title"), popup.Fill, Width, popup.GoToNextOrClose).AsPage(name);
        popup.confetti = root.Child("confetti").PinAt(new(0.5f), new(10)).Add<Confetti>();
        page.onEnterPage.Add(popup.ShowNext);
        return page;
    }

    void Fill(SceneObject panel)
    {
        var parcelArea = panel.Child("parcel").SetSize(height: ParcelSize);
        parcelArea.AddSkyBackground(ParcelSize);
        parcel = parcelArea.Picture(null, ParcelSize);
        parcel.Object.PinAt(new(0.5f), new(ParcelSize));
        var info = panel.Column(null, Theme.SpacingM, name: "info");
        txtMessage = info.Text("", Theme.Message with { Size = 20 });
        rewardsHolder = info.Row(null, Theme.SpacingM, name: "things").SetSize(height: ThingSize + 34).CentreChildren();
        rewardsHolder.Get<RowLayout>()!.Alignment = new(0.5f);
        panelInfo = info.AddScaleTransition();
        panel.ActionButton(ButtonStyle.Go, new LocalizedText(Texts.Gains, "continue"), GoToNextOrClose).PressOnEnter();
    }

    void ShowNext()
    {
        if (TakeNext() is not { } next)
        {
            World.Post(ClosePopup);
            return;
        }
        panelInfo.SetState(false);
        parcel.Picture = Icons.Portrait("store_parcel");
        parcel.Object.LocalScale = new(0.4f);
        parcel.Object.TweenScale(Vector3.One, 0.4f, Ease.BackOut, unscaled: true);
        unopened = next;
        CallLater(OpenSeconds, Open);
    }

    void Open()
    {
        if (unopened is not (var message, var rewards))
            return;
        unopened = null;
        HelperCore.TriggerAudio(AudioList.STORE_STRING);
        parcel.Picture = Icons.Portrait("store_parcel-open");
        parcel.Object.TweenPunch(new(0, 0, 8), 0.4f);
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
                rewardObject.Text($"× {HelperConvertAndFormat.FormatNumber(reward.value)}", Theme.CardName with { Size = 18, Wraps = false }).Object
                    .PinAt(new(0.5f, 0), new(ThingSize + 8, 26));
        }
        panelInfo.DoTween(true);

        SceneObject AddReward(Picture? picture)
        {
            var rewardObject = rewardsHolder.Child("thing").SetSize(ThingSize + 8, ThingSize + 30);
            rewardObject.Picture(picture, ThingSize).Object.PinAt(new(0.5f, 1), new(ThingSize));
            return rewardObject;
        }
    }

    protected virtual bool HasNext => false;

    void GoToNextOrClose()
    {
        // the first tap only opens the parcel, so that the player sees its rewards before he can close the popup
        if (unopened is not null)
            Open();
        else if (HasNext)
            ShowNext();
        else
            ClosePopup();
    }

    static void ClosePopup() => Send(new TriggerClosePopup());
}
