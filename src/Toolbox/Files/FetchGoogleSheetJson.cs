namespace Vex.Core.Utils;

/// <summary>Downloads the rows of a spreadsheet as JSON. For development tools.</summary>
public static class FetchGoogleSheetJson
{
    private const string Tag = "[FetchGoogleSheetJson]";

    /// <summary>Host of the script that provides the spreadsheets.</summary>
    public static string Host { get; set; } = "";

    /// <returns>The JSON text; empty if the download fails.</returns>
    public static async Task<string> DownloadData(string deploymentId, string sheetName)
    {
        if (string.IsNullOrEmpty(deploymentId))
        {
            Log.Error($"{Tag} : deployment id is empty string");
            return "";
        }

        if (string.IsNullOrEmpty(sheetName))
        {
            Log.Error($"{Tag} : sheetName is empty string");
            return "";
        }

        try
        {
            var address =
                $"https://{Host}/macros/s/{Uri.EscapeDataString(deploymentId)}/exec?sheetName={Uri.EscapeDataString(sheetName)}";
            return await Web.Client.GetStringAsync(address);
        }
        catch (Exception exception)
            when (exception is HttpRequestException or TaskCanceledException or UriFormatException)
        {
            return "";
        }
    }
}
