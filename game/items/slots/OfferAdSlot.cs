using Engine;
using Oskel.Transition;
using Vantor.Feedbacks;
using Vantor.Events;

namespace Vantor.UI;

/// <summary>Offers to rent a slot for an ad when all are taken.</summary>
public class OfferAdSlot : Component
{
    public GroupTransition groupTransition = null!;
    public AdButton adButton = null!;
    public RentSlot rentSlot = null!;
    public FeedbacksSystem? openFeedbacks;
    public FeedbacksSystem? closeFeedbacks;

    public void Open(ItemCell itemCell)
    {
        adButton.FillAdButton(OnAdWatched, rentSlot.GetAdLocation());
        groupTransition.DoTween(true);
        openFeedbacks?.PlayFeedbacks();
    }

    public void Close()
    {
        groupTransition.DoTween(false);
        closeFeedbacks?.PlayFeedbacks();
    }

    public void DoNotConfirm() => Close();

    public void OnAdWatched(OnShowAdEnd end)
    {
        Close();
        rentSlot.OnFullAdWatchedCallback(end);
    }
}
