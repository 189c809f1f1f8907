namespace Vantor.Events;

public record OnRegisteredLeague(string division, SeasonModifierData? seasonModifier) : GameEvent;

public record OnUpdateLeague : GameEvent;

public record OnLeagueCollectReward(
    string division, int position, PlayerLeagueAllocation allocation, int score, List<SlotLeagueData> slots) : GameEvent;

/// <summary>What the player did in the ranking.</summary>
public record OnRankingFinished(
    bool clickedChangeName, bool clickedVisitGallery, GallerySessionData? gallerySessionData = null) : GameEvent;

public record TriggerClickLeagueButton : GameEvent;

/// <summary>The player has taken the box of a level from the mountain road.</summary>
public record OnRoadBoxTaken(int level) : GameEvent;

/// <summary>Shows what another player's net worth is made of.</summary>
public record TriggerOtherPlayerReport(PlayerRankingData playerRankingData) : GameEvent;
