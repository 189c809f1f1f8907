namespace Vantor.UI;

/// <summary>A popup that opens when all slots are taken. It offers the player another slot for a limited time in return for watching an ad.</summary>
public class OfferAdSlot : Component
{
    public GroupTransition groupTransition = null!;
    public AdButton adButton = null!;
    public RentSlot rentSlot = null!;
    public FeedbacksSystem? openFeedbacks;
    public FeedbacksSystem? closeFeedbacks;

    /// <summary>Opens the popup. The parameter is the cell for which the player needs a slot. This popup doesn't use it.</summary>
    public void Open(ItemCell itemCell)
    {
        adButton.FillAdButton(OnAdWatched, rentSlot.GetAdLocation());
        groupTransition.Show();
        openFeedbacks?.PlayFeedbacks();
    }

    public void Close()
    {
        groupTransition.Hide();
        closeFeedbacks?.PlayFeedbacks();
    }

    public void DoNotConfirm() => Close();

    public void OnAdWatched(OnShowAdEnd end)
    {
        Close();
        rentSlot.OnFullAdWatchedCallback(end);
    }

    /// <summary>Creates the popup for a building's rentable slot. It is hidden at first.</summary>
    public static OfferAdSlot Build(SceneObject layer, RentSlot rentSlot)
    {
        var popup = layer.AddChild("offer_slot").FillParent();
        return popup.Add<OfferAdSlot>(offer =>
        {
            offer.rentSlot = rentSlot;
            var title = new LocalizedText(TextTables.Common, "rent_slot");
            offer.groupTransition = popup.AddDialog(title, offer.BuildContent, close: offer.Close);
        });
    }

    void BuildContent(SceneObject panel)
    {
        panel.AddPopupMessage(new LocalizedText(TextTables.Common, "offer_slot_text"));
        panel.AddRow(row =>
        {
            row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.Common, "not_now"), DoNotConfirm);
            adButton = row.AddAdButton(label: "", rentSlot.GetAdLocation());
        });
    }
}
