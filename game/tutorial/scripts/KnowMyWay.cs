using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>Stands in a corner for as long as a newcomer is led: one tap, and he is alone.</summary>
public sealed class KnowMyWay : Component
{
    const float Width = 176, Height = 40, TopBar = 84;

    SceneObject button = null!;

    protected override void OnStep()
    {
        if (!HelperCore.IsFrameToUpdate())
            return;
        var isLed = LedPart.IsUnderWay && !WaitRequirementScreen.IsCovered && Containers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController is { tutorialGroupList.Count: > 0 };
        if (button.ActiveSelf != isLed)
            button.SetActive(isLed);
        if (isLed)
            Place();
    }

    void Place()
    {
        var (corner, offset) = GetFreeCorner(Containers.Get<RuntimePagesScriptable>().Data);
        button.Pinned(corner, new(Width, Height), offset);
    }

    /// <summary>Auctions have no top bar. In the city pages leave the right below it free, popups the foot of the screen.</summary>
    static (Vector2 Corner, Vector2 Offset) GetFreeCorner(PagesData pages) => pages.currentPage switch
    {
        AuctionPages.Haul => (Vector2.UnitY, new(Theme.Space, -Theme.Space)),
        AuctionPages.CameraAnimation or AuctionPages.Transition or AuctionPages.Inspect or AuctionPages.Auction or AuctionPages.Results => (Vector2.One, new(-Theme.Space)),
        _ when pages.HasPopupOpen => (Vector2.Zero, new(Theme.Space)),
        _ => (Vector2.One, new(-Theme.Gap, -TopBar)),
    };

    public static void Build(SceneObject owner)
    {
        var canvas = Canvas.Create("know my way", LastingSystems.DialogOrder + 1, owner).Object;
        canvas.Add<KnowMyWay>(one =>
        {
            var button = canvas.ActionButton(Style.Quiet, new LocalizedText(Texts.Guide, "i_know_my_way"), LedPart.End, Width, Height, "i know my way");
            button.Object.Add<TagIgnoreDisableComponent>(static tag => tag.addChildrens = true);
            one.button = button.Object;
            one.Place();
            one.button.SetActive(false);
        });
    }
}
