using Vantor.Ads;

namespace Vantor;

/// <summary>The services of the platform that the game was started with. The start and the features hand them in.</summary>
public sealed class OutsideServices
{
    public IGamesService Games = null!;
    public ISocialService Social = new NoSocialService();
    public IEventAnalyticsService Events = new NoAnalyticsService();
    public IAttributionService Attribution = new NoAnalyticsService();

    /// <summary>Opens a survey in a part of the screen.</summary>
    public Func<SceneObject, ISurveyView> Surveys = static _ => throw new NotSupportedException("Nobody conducts surveys");
    public IPaymentService Payments = null!;
    public IAdService Ads = null!;
}
