using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.League;

/// <summary>Presents the player's new league group: the hall gets dark, and its five empty plinths light up. Then the page for selecting items opens.</summary>
public sealed class PresentationLeaguePopupView : Component
{
    /// <summary>For how many seconds the hall is dark.</summary>
    const float timeAnimation = 2.5f;

    UIDivisionLeague uiDivisionLeague = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("presentation").FillParent();
        root.Add<TallWindowLayer>();

        // blocks taps, so that the player can't open another page during the presentation
        root.AddChild("shield").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var view = root.Add<PresentationLeaguePopupView>(static popup => popup.BuildDivisionName());

        const float heightAboveLowerEdge = 24;
        var message = root.AddText(GetLeagueText("group_found"), Theme.TextOnPicture with { FontSize = 24 });
        message.PinAt(Anchor.Bottom, size: new(900, 40), offset: new(0, heightAboveLowerEdge));

        // the texts appear when the panel of the search for a group has disappeared
        var fade = root.AddFadeInAndOut(secondsPerFade: 0.4f);
        fade.enterDelay = 0.2f;
        var page = root.Add<UIPage>(page => page.transitions = [fade]);
        page.onEnterPage.Add(view.OnEnterPage);
        page.onExitPage.Add(view.StopAllRoutines);
        return page;
    }

    /// <summary>Adds the division's emblem with the name below it. They are below the plinths, so that they cover no guests.</summary>
    void BuildDivisionName()
    {
        const float nameHeight = 54, nameY = 62, emblemSize = 88, emblemY = nameY + nameHeight;
        var emblem = Object.AddEmptyPicture(emblemSize);
        emblem.PinAt(Anchor.Bottom, size: new(emblemSize), offset: new(0, emblemY));

        var name = Object.AddEmptyText(Theme.CreateTextOnColour(40, Theme.DarkBrown) with { Wraps = false });
        name.PinAt(Anchor.Bottom, size: new(800, nameHeight), offset: new(0, nameY));

        uiDivisionLeague = Object.Add<UIDivisionLeague>(division =>
        {
            division.divisionIcon = emblem;
            division.divisionNameText = name;
        });
    }

    void OnEnterPage()
    {
        uiDivisionLeague.Fill(GameData.League.playerLeague?.GetCurrentDivision());
        StartRoutine(PlayPresentation());
    }

    /// <summary>
    /// Lights up the empty plinths, and lets the guests greet the player. Then the player can select items for the plinths. A tap skips the presentation.
    /// </summary>
    IEnumerator PlayPresentation()
    {
        var menu = LeagueMenuController.CurrentPage;
        Routine? plinthLighting = null;
        if (menu is not null)
        {
            plinthLighting = StartRoutine(menu.hall.LightPlinths());
            menu.hall.LetGuestsCheer(hopCount: 3);
        }

        HelperCore.TriggerAudio("league_lights");
        yield return new WaitForSecondsOrTap(timeAnimation);

        // after a tap, some lamps may not be on yet. The second tap of a double tap must not press anything on the next page
        plinthLighting?.Stop();
        World.Ui.Input.IgnoreDoubleTap();

        // each new group is presented only once
        RuntimeLeagueData.DeviceData.showedLeaguePresentation = true;
        menu?.hall.RestoreLight();
        Send(new TriggerClosePopup(closeAllPopups: true));
        menu?.SetMenu(LeagueMenu.ITEMS_MENU, reload: false);
    }
}
