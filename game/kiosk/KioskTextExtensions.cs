namespace Vantor;

/// <summary>Adds the name of the text table for the kiosk.</summary>
public static class KioskTextExtensions
{
    extension(TextTables)
    {
        public static string Kiosk => "KioskLocalization";
    }
}
