namespace Vantor.App;

/// <summary>One part of the game makes itself known: its scenes, pages, templates, containers. Every class of this kind is
/// found by itself, so a feature comes and goes with its folder.</summary>
public interface IFeature
{
    void AddTo(World world);
}
