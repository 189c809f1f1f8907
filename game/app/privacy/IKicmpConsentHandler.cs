namespace Kindra.ConsentManagementPlatform.Interfaces;

/// <summary>Is told when a consent flow has ended, whatever came out.</summary>
public interface IKicmpConsentHandler
{
    void KicmpConsentFinish();
}
