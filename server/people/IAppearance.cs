namespace Vantor.Server;

/// <summary>What a feature shows of others to who visits their town. Every class of this kind is found by itself.</summary>
public interface IAppearance
{
    /// <summary>Somebody made up; his houses stand already.</summary>
    void Show(VisitCityData visit, Person person, Settings settings, DateTime now);

    /// <summary>A real player, as he was saved last.</summary>
    void Show(VisitCityData visit, Player other);
}
