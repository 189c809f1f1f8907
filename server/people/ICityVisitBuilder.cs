namespace Vantor.Server;

/// <summary>Adds the objects of one feature, such as parked vehicles, to the city that a player visits. The implementations are found by reflection.</summary>
public interface ICityVisitBuilder
{
    /// <summary>Adds the feature's objects, such as parked vehicles, to the city of a made-up player. The city already contains its buildings.</summary>
    void AddToVisitedCity(VisitCityData visit, BotPlayer cityOwner, Settings settings, DateTime now);

    /// <summary>Adds the feature's objects, such as parked vehicles, to the city of a real player. Takes these objects from the player's last saved
    /// state.</summary>
    void AddToVisitedCity(VisitCityData visit, Player cityOwner);
}
